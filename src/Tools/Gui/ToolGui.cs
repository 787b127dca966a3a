using System.Globalization;

namespace FernWick.Tools;

/// <summary>
/// An immediate-mode interface over the engine's own controls: a panel is a method that runs in every frame and says what is there.
/// Each call takes the node that it made in the pass before, and a click is answered in the pass after it. Nodes are named by their
/// captions, so that scripts find them. Widths are least widths; 0 takes what is needed.
/// </summary>
/// <param name="skin">The folder of the controls' templates.</param>
public sealed partial class ToolGui(string skin)
{
    const int MostDigits = 12;

    /// <summary>A number field was left with a text that it can't take; the message says which and why.</summary>
    public event Action<string>? Refused;

    public static string WrongNumber(string field, string text, int least, int most) =>
        $"{field}: '{text}' is not a whole number from {least} to {most}.";

    // ---- what is only shown

    public void Label(string text, float width = 0, string? picture = null, string name = "label") =>
        Take("Label", name).Show(text, picture, width);

    public void Heading(string text) => Take("Heading", text).Show(text, null, Width);

    /// <summary>A text that breaks its lines at the group's width.</summary>
    public void Text(string name, string text, string style = "tool.toolInk")
    {
        ToolControl control = Take("Text", name);
        control.Node.Size = control.Node.Size with { X = Width };
        Label label = control.Get<Label>()!;
        (label.Text, label.Style) = (text, style);
    }

    /// <param name="value">From 0 to 1.</param>
    public void Bar(string name, float value)
    {
        ToolControl control = Take("Bar", name);
        control.Node.Size = control.Node.Size with { X = Width };
        control.Get<ProgressBar>()!.Value = value;
    }

    public void Space(float size) => Take("Space", "space").Node.Size = new(size);

    // ---- what is clicked

    /// <param name="isLit">The main button of its panel, or the chosen one of a toolbar.</param>
    public bool Button(string caption, float width = 0, bool isLit = false) => Press("Button", caption, null, width, isLit);

    /// <summary>A taller button with a picture beside its caption.</summary>
    public bool PaletteButton(string caption, string? picture, float width, bool isLit) =>
        Press("PictureButton", caption, picture, width, isLit);

    bool Press(string template, string caption, string? picture, float width, bool isLit)
    {
        ToolControl control = Take(template, caption);
        control.Show(caption, picture, width);
        control.Paint(isLit ? "toolChosen" : "toolControl");
        control.label!.Style = isLit ? "tool.toolPanel" : "tool.toolInk";
        return control.TakeClick();
    }

    public bool Toggle(bool isOn, string caption, float width = 0, string? picture = null)
    {
        ToolControl control = Take("Toggle", caption);
        control.Show(caption, picture, width);
        control.Paint(isOn ? "toolChosen" : "toolRim");
        control.tick!.SetActive(isOn);
        return isOn != control.TakeClick();
    }

    /// <summary>A row of buttons of which the one at the index is lit; gives the index of the one that was clicked, or the same.</summary>
    /// <param name="width">Shared by the buttons.</param>
    public int Toolbar(string name, ReadOnlySpan<string> captions, int index, float width = 0)
    {
        using Group row = Row(name);
        float each = Share(width, captions.Length);
        int chosen = index;
        for (int i = 0; i < captions.Length; i++)
            if (Button(captions[i], each, isLit: i == index)) chosen = i;
        return chosen;
    }

    // ---- what is typed

    public string Field(string name, string text, float width, int limit = MostDigits)
    {
        ToolControl control = TakeField(name, width, limit, out TextInput input);
        if (input.Text == control.KnownText) input.Text = text;
        return control.KnownText = input.Text;
    }

    /// <summary>The same for a field that Enter can complete.</summary>
    public string Field(string name, string text, float width, int limit, out bool isEntered)
    {
        text = Field(name, text, width, limit);
        isEntered = Last.Get<ToolControl>()!.TakeClick();
        return text;
    }

    /// <summary>A field that keeps its own text while it is edited, and gives the last valid number meanwhile.</summary>
    public int Number(string name, string caption, int value, int least, int most, float width)
    {
        ToolControl control = TakeField(name, width, MostDigits, out TextInput input);
        bool isValid = int.TryParse(input.Text, CultureInfo.InvariantCulture, out int typed) && typed >= least && typed <= most;
        bool isEdited = input.Text != control.KnownText;
        if (isEdited && isValid) value = typed;
        if (isEdited && !isValid && !input.HasFocus) Refused?.Invoke(WrongNumber(caption, input.Text, least, most));
        if (!input.HasFocus && (!isValid || typed != value)) input.Text = value.ToString(CultureInfo.InvariantCulture);
        if (isValid || !input.HasFocus) control.KnownText = input.Text;
        return value;
    }

    ToolControl TakeField(string name, float width, int limit, out TextInput input)
    {
        ToolControl control = Take("Field", name);
        control.Node.Size = control.Node.Size with { X = width };
        input = control.Get<TextInput>()!;
        input.Limit = limit;
        control.Paint(input.HasFocus ? "toolChosen" : "toolRim");
        return control;
    }
}
