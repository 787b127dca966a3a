using System.Text.Json;
using System.Text.Json.Serialization;

namespace FernWick.Engine;

/// <summary>Colours of one material; its texts are written in <see cref="Text"/> with an outline of <see cref="TextEdge"/>.</summary>
public sealed record Tone(Color Light, Color Top, Color Bottom, Color Foot, Color Edge, Color Text, Color TextEdge);

/// <summary>How a text is written. Sizes are in units of the screen; a transparent edge means no outline.</summary>
public sealed record TextStyle(string Face, float Size, float Line, Color Color, Color Edge, float EdgeWidth);

/// <summary>The parameters of an animation; each animation uses only those it needs.</summary>
public sealed record MotionStyle(float Seconds, Ease Ease = default, float Scale = 1, float Rise = 0, float Apart = 0);

/// <summary>The look that recurs: colours, type styles and animations, all from Theme/theme.json.</summary>
public sealed class Theme
{
    sealed record TypeEntry(string Face, float Size, float Line);

    sealed record Content(
        Dictionary<string, Tone> Tones, Dictionary<string, Color> Colors, Dictionary<string, float> Outline,
        Dictionary<string, TypeEntry> Type, Dictionary<string, MotionStyle> Motion);

    public const string File = "Theme/theme.json";

    static readonly JsonSerializerOptions Options = new()
    {
        PropertyNameCaseInsensitive = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        Converters = { new ColorConverter(), new EaseConverter() },
    };

    readonly Dictionary<string, TextStyle> _styles = [];
    readonly ContentFiles _files;
    Content _content = null!;

    public Theme() : this(World.Current.Get<ContentFiles>()) { }

    public Theme(ContentFiles files)
    {
        _files = files;
        Load();
    }

    /// <summary>Raised when the file was reloaded: listeners refresh what they have cached.</summary>
    public event Action? Changed;

    /// <summary>A colour by its name, or one of a tone: "ink", "main.top".</summary>
    public bool TryColor(string name, out Color color)
    {
        if (_content.Colors.TryGetValue(name, out color)) return true;
        int dot = name.IndexOf('.');
        if (dot < 0 || !_content.Tones.TryGetValue(name[..dot], out Tone? tone)) return false;
        Color? part = name[(dot + 1)..] switch
        {
            "light" => tone.Light,
            "top" => tone.Top,
            "bottom" => tone.Bottom,
            "foot" => tone.Foot,
            "edge" => tone.Edge,
            "text" => tone.Text,
            "textEdge" => tone.TextEdge,
            _ => null,
        };
        color = part ?? Engine.Color.White;
        return part is not null;
    }

    public Color Color(string name) => TryColor(name, out Color color) ? color : throw Unknown("colour", name);

    /// <summary>
    /// A style of the type table, "body", written in ink; or with the colours of a tone or in a named colour: "button.main",
    /// "body.inkSoft". With ".off" behind it, pale as on a disabled button. Null when there is none.
    /// </summary>
    public TextStyle? FindStyle(string name)
    {
        if (_styles.TryGetValue(name, out TextStyle? style)) return style;
        if (name.EndsWith(".off", StringComparison.Ordinal))
        {
            if (FindStyle(name[..^4]) is not { } full) return null;
            Color off = Color("off");
            return _styles[name] = full with
            {
                Color = Engine.Color.Lerp(full.Color, off, 0.25f),
                Edge = full.Edge.A == 0 ? full.Edge : Engine.Color.Lerp(full.Edge, off, 0.45f),
            };
        }
        int dot = name.IndexOf('.');
        if (!_content.Type.TryGetValue(dot < 0 ? name : name[..dot], out TypeEntry? type)) return null;

        Color color, edge = Engine.Color.Clear;
        if (dot < 0) color = _content.Colors["ink"];
        else if (_content.Tones.TryGetValue(name[(dot + 1)..], out Tone? tone)) (color, edge) = (tone.Text, tone.TextEdge);
        else if (!TryColor(name[(dot + 1)..], out color)) return null;

        float rim = MathF.Max(3.4f, _content.Outline["text"] * type.Size / _content.Type["button"].Size);
        style = new TextStyle(type.Face, type.Size, type.Line > 0 ? type.Line : type.Size * 1.15f, color, edge, edge.A == 0 ? 0 : rim);
        return _styles[name] = style;
    }

    public MotionStyle Motion(string name) =>
        _content.Motion.TryGetValue(name, out MotionStyle? motion) ? motion : throw Unknown("movement", name);

    /// <summary>Reads the file again. A damaged one changes nothing.</summary>
    public void Reload()
    {
        try { Load(); }
        catch (Exception e) when (e is JsonException or InvalidDataException or IOException)
        {
            Log.Error($"{File} stays as it was: {e.Message}");
            return;
        }
        Changed?.Invoke();
    }

    void Load()
    {
        string text = _files.ReadText(File) ?? throw new FileNotFoundException($"No {File} in {_files.Root}.");
        _content = JsonSerializer.Deserialize<Content>(text, Options) ?? throw new InvalidDataException($"{File} is empty.");
        _styles.Clear();
    }

    static KeyNotFoundException Unknown(string kind, string name) => new($"{File} has no {kind} '{name}'.");

    sealed class EaseConverter : JsonConverter<Ease>
    {
        public override Ease Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            Ease.TryParse(reader.GetString(), out Ease ease)
                ? ease
                : throw new JsonException($"'{reader.GetString()}' is no ease; write it like OutBack.");

        public override void Write(Utf8JsonWriter writer, Ease value, JsonSerializerOptions options) =>
            throw new NotSupportedException("The theme is only read.");
    }

    sealed class ColorConverter : JsonConverter<Color>
    {
        public override Color Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            // The theme writes alpha first (#AARRGGBB), as the tool that paints the kit does.
            string text = reader.GetString() ?? "";
            string order = text.Length == 9 ? $"#{text[3..]}{text[1..3]}" : text;
            return Engine.Color.TryParse(order, out Color color)
                ? color
                : throw new JsonException($"'{text}' is no colour; write it like #E4FFB0.");
        }

        public override void Write(Utf8JsonWriter writer, Color value, JsonSerializerOptions options) =>
            writer.WriteStringValue(value.ToString());
    }
}
