namespace FernWick.Game;

/// <summary>Lets templates write texts by their ids.</summary>
public sealed class TextIds : ITextIds
{
    public bool Exists(string id) => QTableManager.Instance.GetStringByID(id) is not null;
    public void Show(Label label, string id) => QLocalizeLabel.SetText(label, id);
}
