using System.Diagnostics;
using FernWick.Pack;

// Makes of the finished pictures in art/ what the game loads: content/Built with an index, atlas pages and large pictures.
// Usage: Pack ROOT, where ROOT holds art/, content/ and design/. The build runs it by itself.
if (args is not [string root] || !Directory.Exists(Path.Combine(root, "art")))
{
    Console.Error.WriteLine("Usage: Pack ROOT (the folder that holds art/ and content/)");
    return 1;
}

var watch = Stopwatch.StartNew();
string art = Path.Combine(root, "art");
string built = Path.Combine(root, "content", "Built");
Directory.CreateDirectory(built);
File.Delete(Path.Combine(built, Output.IndexFile)); // a build that was cut short begins anew

List<Source> sources = Gallery.Collect(art);
var output = new Output(built);
foreach (var group in sources.Where(s => s.Page is not null).GroupBy(s => s.Page!)) Atlas.Pack(group.Key, [.. group], output);
foreach (Source source in sources.Where(s => s.Page is null)) output.Copy(source);
foreach (string font in Directory.GetFiles(Path.Combine(art, "ui", "fonts"))) output.CopyFile(font, $"Fonts/{Path.GetFileName(font)}");
foreach (string layout in Directory.GetFiles(Path.Combine(art, "rendered"), "layout.json", SearchOption.AllDirectories))
    output.CopyFile(layout, $"Rooms/room_{Path.GetFileName(Path.GetDirectoryName(layout))}/layout.json");
output.Finish(Aliases.Read(Path.Combine(root, "design", "tables", "pictures.tsv"), art, [.. sources.Where(s => !s.IsShadow)]));

Console.WriteLine($"Packed {sources.Count} pictures in {watch.Elapsed.TotalSeconds:0.0} s.");
return 0;
