namespace FernWick.Game;

/// <summary>A desktop's gallery is a folder. Sharing saves there too, shows the folder and puts the link on the clipboard.</summary>
public sealed class FolderGallery(World world, string root) : IGallery
{
    public void Save(string album, string file, Action<bool> done) =>
        world.Get<BackgroundWork>().Run(() => TryCopy(file, Path.Combine(root, album)), done);

    public void Share(string album, string file, string link, Action<bool> done) => Save(album, file, isSaved =>
    {
        if (isSaved && link != "") world.Get<Clipboard>().Text = link;
        if (isSaved) world.Get<Platform>().ShowFolder(Path.Combine(root, album));
        done(isSaved);
    });

    /// <summary>An older picture of the same name stays: the new one gets a number.</summary>
    static bool TryCopy(string file, string folder)
    {
        string target = Path.Combine(folder, Path.GetFileName(file));
        for (int number = 2; Path.Exists(target); number++)
            target = Path.Combine(folder, $"{Path.GetFileNameWithoutExtension(file)} ({number}){Path.GetExtension(file)}");
        try
        {
            return WholeFile.WriteBytes(target, File.ReadAllBytes(file));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"'{Path.GetFileName(file)}' could not be read: {e.GetType().Name}.");
            return false;
        }
    }
}
