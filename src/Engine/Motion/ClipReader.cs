/*
 * Turns the XML text of one clip into an AnimationClip, or throws a FormatException at the first
 * fault, which AnimationClips logs or collects. Read checks the root, sends each child to ReadCall
 * or ReadTrack, then works out the length. ReadTrack picks the value reader, target, setter and
 * mixing function by the element's name, and Keys splits the keyframes and hands the words of each
 * value to that reader. Targets are looked up only when an Animator begins the clip, so a path
 * without a node passes here.
 */
using System.Globalization;
using System.Xml;
using System.Xml.Linq;

namespace FernWick.Engine;

/// <summary>Reads clips. What is wrong in one is told with its line.</summary>
sealed class ClipReader(World world, string file)
{
    /// <summary>
    /// Serves only the message about an unknown track; a new case in ReadTrack needs its name here
    /// too.
    /// </summary>
    static readonly string[] TrackNames = ["Position", "Shift", "Scale", "Rotation", "Alpha", "Color", "Active", "Picture"];

    /// <exception cref="FormatException">It isn't a clip.</exception>
    public AnimationClip Read(string name, string text)
    {
        XElement root;
        // The line info must be loaded because Fault reads it. An XmlException becomes a
        // FormatException, the only kind that AnimationClips catches.
        try { root = XDocument.Parse(text, LoadOptions.SetLineInfo).Root!; }
        catch (XmlException e) { throw new FormatException($"{file}: {e.Message}"); }
        if (root.Name != "Clip") throw Fault(root, $"<Clip> expected, not <{root.Name}>");
        CheckAttributes(root, "seconds", "loop");

        var tracks = new List<ClipTrack>();
        var calls = new List<ClipCall>();
        foreach (XElement element in root.Elements())
        {
            if (element.Name == "Call") calls.Add(ReadCall(element));
            else tracks.Add(ReadTrack(element));
        }
        // Animator raises calls by a rising index and stops at the first that isn't due yet, so
        // they must be in order of time. For equal times the sort doesn't promise to keep the
        // order of the file.
        calls.Sort((a, b) => a.Time.CompareTo(b.Time));

        float end = Math.Max(tracks.Count > 0 ? tracks.Max(t => t.End) : 0, calls.Count > 0 ? calls[^1].Time : 0);
        float length = root.Attribute("seconds") is { } seconds ? Number(root, seconds.Value) : end;
        // Animator shows no time beyond the length, so later keys and calls would never have their
        // turn.
        if (length < end) throw Fault(root, $"its last key comes at {end} s, after its end at {length} s");
        bool loop = (string?)root.Attribute("loop") == "true";
        // With a length of 0 the loop in Animator.Update would subtract nothing from its time and
        // never end.
        if (loop && length <= 0) throw Fault(root, "a clip that loops must take time");
        return new AnimationClip(name, length, loop, [.. tracks], [.. calls]);
    }

    ClipCall ReadCall(XElement element)
    {
        CheckAttributes(element, "at", "method", "value");
        return new(Number(element, Needed(element, "at")), Needed(element, "method"), (string?)element.Attribute("value"));
    }

    ClipTrack ReadTrack(XElement element)
    {
        CheckAttributes(element, "of", "keys");
        string path = (string?)element.Attribute("of") ?? "";
        switch (element.Name.LocalName)
        {
            case "Position":
                return new ClipTrack<Node, Vector2>(path, Keys(element, Place),
                    static (_, n) => n, static (n, v) => n.Position = v, Vector2.Lerp);
            case "Shift":
                // The Animator keeps one NodeShift per node across its clips, so a new clip
                // replaces the offset that the last one left instead of adding to it.
                return new ClipTrack<NodeShift, Vector2>(path, Keys(element, Place),
                    static (a, n) => a.ShiftOf(n), static (s, v) => s.MoveTo(v), Vector2.Lerp);
            case "Scale":
                return new ClipTrack<Node, Vector2>(path, Keys(element, Size),
                    static (_, n) => n, static (n, v) => n.Scale = v, Vector2.Lerp);
            case "Rotation":
                return new ClipTrack<Node, float>(path, Keys(element, Single),
                    static (_, n) => n, static (n, v) => n.Rotation = v, float.Lerp);
            case "Alpha":
                return new ClipTrack<Node, float>(path, Keys(element, Single),
                    static (_, n) => n, static (n, v) => n.Alpha = v, float.Lerp);
            case "Color":
                // A node without a Graphic gives null here; Animator then logs a warning and
                // leaves the track out.
                return new ClipTrack<Graphic, Color>(path, Keys(element, Hue),
                    static (_, n) => n.Get<Graphic>(), static (g, v) => g.Color = v, Color.Lerp);
            case "Active":
                // Nothing lies between true and false, so the mix keeps the earlier key: with "0:
                // false | 0.2: true" the node stays inactive until 0.2 s, whatever the ease.
                return new ClipTrack<Node, bool>(path, Keys(element, Switch),
                    static (_, n) => n, static (n, v) => n.SetActive(v), static (a, _, _) => a);
            case "Picture":
                return new ClipTrack<Image, Picture>(path, Keys(element, Image),
                    static (_, n) => n.Get<Image>(), static (i, v) => i.Picture = v, static (a, _, _) => a);
            default:
                throw Fault(element, $"unknown track '{element.Name}'. Known tracks: {string.Join(", ", TrackNames)}");
        }
    }

    delegate T ValueReader<out T>(XElement element, string[] words);

    /// <summary>
    /// Reads keyframes like "0: 0.5 | 0.25: 1.05 OutBack 3": a time, a value and, optionally, the ease that leads to that key.
    /// </summary>
    ClipKey<T>[] Keys<T>(XElement element, ValueReader<T> read)
    {
        string[] texts = Needed(element, "keys").Split('|');
        var keys = new ClipKey<T>[texts.Length];
        for (int i = 0; i < texts.Length; i++)
        {
            string[] parts = texts[i].Split(':', 2, StringSplitOptions.TrimEntries);
            if (parts.Length < 2 || parts[1].Length == 0)
                throw Fault(element, $"'{texts[i].Trim()}' is no key; expected a time, a colon and a value");
            string[] words = parts[1].Split(' ', StringSplitOptions.RemoveEmptyEntries);
            // The first word always belongs to the value; the split then moves right until the
            // rest reads as an ease. "10 20 OutQuad" fails with "20 OutQuad" and fits with
            // "OutQuad", which leaves two words for the value.
            int valueWords = 1;
            Ease ease = Ease.InOutSine;
            while (valueWords < words.Length && !Ease.TryParse(string.Join(' ', words[valueWords..]), out ease)) valueWords++;
            // No ease was found, and the failed tries have overwritten the default.
            if (valueWords == words.Length) ease = Ease.InOutSine;

            keys[i] = new(Number(element, parts[0]), read(element, words[..valueWords]), ease);
            // Strictly rising times keep the divisor in ClipTrack's Between above 0.
            if (keys[i].Time < 0 || i > 0 && keys[i].Time <= keys[i - 1].Time)
                throw Fault(element, $"the key at {parts[0]} s must come after the one before it");
        }
        return keys;
    }

    Vector2 Place(XElement element, string[] words) =>
        words.Length == 2
            ? new(Number(element, words[0]), Number(element, words[1]))
            : throw Fault(element, $"'{string.Join(' ', words)}' should be two numbers");

    Vector2 Size(XElement element, string[] words) => words.Length == 1 ? new(Number(element, words[0])) : Place(element, words);

    float Single(XElement element, string[] words) =>
        words.Length == 1 ? Number(element, words[0]) : throw Fault(element, $"'{string.Join(' ', words)}' should be one number");

    Color Hue(XElement element, string[] words) =>
        words.Length == 1 && (Color.TryParse(words[0], out Color color) || world.Get<Theme>().TryColor(words[0], out color))
            ? color
            : throw Fault(element, $"'{string.Join(' ', words)}' should be #RRGGBB, #RRGGBBAA or a colour of the theme");

    bool Switch(XElement element, string[] words) => words switch
    {
        ["true"] => true,
        ["false"] => false,
        _ => throw Fault(element, $"'{string.Join(' ', words)}' should be true or false"),
    };

    /// <summary>
    /// A picture's name may contain blanks, but a run of them counts as one.
    /// </summary>
    Picture Image(XElement element, string[] words) =>
        world.Get<Pictures>().Find(string.Join(' ', words)) ?? throw Fault(element, $"there is no picture '{string.Join(' ', words)}'");

    /// <summary>
    /// NaN must not pass: comparisons with it are false, so a NaN time would slip through the order
    /// check in Keys.
    /// </summary>
    float Number(XElement element, string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out float number) && float.IsFinite(number)
            ? number
            : throw Fault(element, $"'{text}' is no number");

    string Needed(XElement element, string attribute) =>
        (string?)element.Attribute(attribute) ?? throw Fault(element, $"<{element.Name}> needs {attribute}=\"…\"");

    void CheckAttributes(XElement element, params ReadOnlySpan<string> known)
    {
        foreach (XAttribute attribute in element.Attributes())
            if (!known.Contains(attribute.Name.LocalName))
                throw Fault(element, $"unknown attribute '{attribute.Name}'. Known here: {string.Join(", ", known!)}");
    }

    FormatException Fault(XElement element, string what) => new($"{file}, line {((IXmlLineInfo)element).LineNumber}: {what}.");
}
