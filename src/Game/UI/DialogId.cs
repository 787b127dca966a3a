namespace FernWick.Game;

/// <summary>The id of a dialog's template, with the class that the template makes. All of them stand in <see cref="Dialogs"/>.</summary>
public readonly record struct DialogId<T>(string Name) where T : QGameDialogBase
{
    public static implicit operator string(DialogId<T> id) => id.Name;

    public override string ToString() => Name;
}
