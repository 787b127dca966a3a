namespace QMatch3Editor;

/// <summary>Begins the level editor in place of the game.</summary>
public static class LevelEditor
{
    /// <param name="page">What to load at once: a file, or the name of a page that comes with the game. Empty for a new page.</param>
    public static QEditorEraseDialog Begin(World world, string page = "")
    {
        world.OpenScene("Editor");
        QEditorEraseDialog editor = Templates.Make<QEditorEraseDialog>("Tools/Editor")!;
        if (page.Length > 0)
            editor.FirstFile = Path.HasExtension(page) ? page : Path.Combine(world.Get<ContentFiles>().Root, LevelFiles.PathOf(page));
        return editor;
    }
}
