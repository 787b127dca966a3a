namespace FernWick.Support;

/// <summary>Plays the window's part in loading pictures: none is there before <see cref="Finish"/>.</summary>
public sealed class PendingPictures
{
    readonly List<Sheet> _asked = [];

    public PendingPictures(World world) => world.Get<Pictures>().Loading = (sheet, _) =>
    {
        sheet.Texture ??= new SheetTexture(sheet);
        _asked.Add(sheet);
    };

    public void Finish() => _asked.ForEach(static sheet => sheet.Texture!.IsReady = true);
}
