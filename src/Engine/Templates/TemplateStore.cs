/*
 * Makes nodes from template files, and keeps both the parsed files and the compiled recipes by
 * path. Make asks RecipeOf, which on first use goes through Compile and Read and logs the faults.
 * Check compiles without touching the recipes and returns the faults instead. With a
 * ContentWatcher in the world, Make also remembers its instances, and Reload empties both caches
 * and brings the open instances up to date.
 */
namespace FernWick.Engine;

/// <summary>The templates of one world, each read once. Where the content is watched, a change shows at once in what is open.</summary>
public sealed class TemplateStore
{
    /// <summary>Folders whose XML files are no templates.</summary>
    static readonly string[] OtherFolders = ["Built/", "Clips/"];

    readonly World _world;
    readonly ContentFiles _files;
    readonly ValueReader _reader;
    /// <summary>
    /// Null is kept too, for a file that is missing or no template, so its faults are reported only
    /// by the first read.
    /// </summary>
    readonly Dictionary<string, TemplateFile?> _read = [];
    readonly Dictionary<string, Recipe?> _recipes = [];
    /// <summary>
    /// Weak, so this list doesn't keep closed instances in memory; their nodes hold them through
    /// Origin.
    /// </summary>
    readonly List<(string Path, WeakReference<TemplateInstance> Instance)> _open = [];
    readonly bool _isWatched;

    public TemplateStore()
    {
        _world = World.Current;
        _files = _world.Get<ContentFiles>();
        _reader = new ValueReader(_world);
        _world.Get<Pointer>();
        if (_world.Find<ContentWatcher>() is not { } watcher) return;
        _isWatched = true;
        watcher.Changed += Reload;
    }

    /// <summary>The template of that path has changed its nodes or components, so its open instances must be made anew.</summary>
    public event Action<string>? Outdated;

    public bool Exists(string path) => _files.Exists(path + ".xml");

    public Node Make(string path, Node? parent)
    {
        parent ??= _world.ActiveScene;
        if (RecipeOf(path) is not { } recipe)
        {
            // A missing or broken template still gives a marked node, named after the last part of
            // the path: "Dialogs/Save" gives "Save".
            var node = new Node(path[(path.LastIndexOf('/') + 1)..], parent);
            FaultMark.Put(node, $"Template '{path}'");
            return node;
        }
        var instance = new TemplateInstance(recipe, null);
        Node top = instance.Make(parent, recipe.IsActive);
        if (_isWatched) _open.Add((path, new(instance)));
        return top;
    }

    public IReadOnlyList<TemplateFault> Check(string path)
    {
        if (Exists(path)) return FaultsOf(path);
        var faults = new List<TemplateFault>();
        string folder = Path.Combine(_files.Root, path);
        if (!Directory.Exists(folder)) return [new(path, 0, "There is no such template or folder.")];
        foreach (string file in Directory.EnumerateFiles(folder, "*.xml", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            string name = Path.GetRelativePath(_files.Root, file).Replace('\\', '/');
            if (!Array.Exists(OtherFolders, o => name.StartsWith(o, StringComparison.Ordinal))) faults.AddRange(FaultsOf(name[..^4]));
        }
        // A template used by several others is compiled with each, so its faults turn up
        // repeatedly; records are equal by value.
        return [.. faults.Distinct()];
    }

    List<TemplateFault> FaultsOf(string path)
    {
        var faults = new List<TemplateFault>();
        // A file from the cache would not report its parse faults again.
        _read.Clear();
        Compile(path, faults);
        return faults;
    }

    Recipe? RecipeOf(string path)
    {
        if (_recipes.TryGetValue(path, out Recipe? known)) return known;
        var faults = new List<TemplateFault>();
        Recipe? recipe = Compile(path, faults);
        if (!Exists(path)) Log.Error($"There is no template '{path}'.");
        foreach (TemplateFault fault in faults) Log.Error(fault.ToString());
        return _recipes[path] = recipe;
    }

    Recipe? Compile(string path, List<TemplateFault> faults)
    {
        if (Read(path, faults) is not { } file) return null;
        var compiler = new TemplateCompiler(Read, _reader);
        Recipe? recipe = compiler.Compile(file);
        faults.AddRange(compiler.Faults);
        return recipe;
    }

    TemplateFile? Read(string path, List<TemplateFault> faults)
    {
        if (_read.TryGetValue(path, out TemplateFile? file)) return file;
        return _read[path] = _files.ReadText(path + ".xml") is { } text ? TemplateFile.Read(path + ".xml", text, faults) : null;
    }

    void Reload(string file)
    {
        if (file == Theme.File) RestyleLabels();
        else if (!file.EndsWith(".xml", StringComparison.Ordinal)) return;
        // Any template may include the changed one, and no record is kept of which do, so
        // everything is compiled anew, after a theme change too.
        _read.Clear();
        _recipes.Clear();
        _open.RemoveAll(static o => !o.Instance.TryGetTarget(out TemplateInstance? instance) || !instance.IsAlive);
        // Goes over a copy, as a handler of Outdated may call Make, which adds to _open. If the
        // new text gives no recipe, open instances stay as they are.
        foreach ((string path, WeakReference<TemplateInstance> reference) in _open.ToArray())
            if (RecipeOf(path) is { } recipe && reference.TryGetTarget(out TemplateInstance? instance) && !instance.Follow(recipe))
                Outdated?.Invoke(path);
    }

    void RestyleLabels()
    {
        // The theme must be read again before the labels take their style from it.
        _world.Get<Theme>().Reload();
        var labels = new List<Label>();
        _world.Root.GetAllBelow(labels, inactiveToo: true);
        foreach (Label label in labels) label.Restyle();
    }
}
