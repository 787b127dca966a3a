namespace FernWick.Engine;

/// <summary>Knows the game's texts by their ids. Templates write such an id with an @ before it: text="@TID_PLAY".</summary>
public interface ITextIds
{
    bool Exists(string id);

    /// <summary>Shows the text on the label, also after a change of the language.</summary>
    void Show(Label label, string id);
}
