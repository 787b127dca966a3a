namespace FernWick.Server;

/// <summary>One request of a game, whether it came over the network or from the same process.</summary>
public sealed record ServerRequest
{
    public required string Method { get; init; }
    public required string Path { get; init; }

    /// <summary>The header "authorization": "bearer " and the session token.</summary>
    public string Authorization { get; init; } = "";

    /// <summary>The header "checksumflag": MD5 of the body followed by the signing text.</summary>
    public string CheckSum { get; init; } = "";

    /// <summary>Name of the picture that is asked for or sent.</summary>
    public string PictureName { get; init; } = "";

    /// <summary>The JSON text, or the bytes of a picture.</summary>
    public ReadOnlyMemory<byte> Body { get; init; }
}

/// <summary>The answer: an HTTP status and the text of the body.</summary>
public readonly record struct ServerReply(int Status, string Text)
{
    public string ContentType { get; init; } = "application/json; charset=utf-8";

    /// <summary>A picture, in place of the text.</summary>
    public byte[]? Bytes { get; init; }

    public bool IsSuccess => Status is >= 200 and < 300;
}
