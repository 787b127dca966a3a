namespace FernWick.Game;

/// <summary>Where the player's pictures go: the platform's gallery and its share sheet. Both answer in a later frame.</summary>
public interface IGallery
{
    void Save(string album, string file, Action<bool> done);

    /// <param name="link">Empty when the picture has no page on the web.</param>
    void Share(string album, string file, string link, Action<bool> done);
}
