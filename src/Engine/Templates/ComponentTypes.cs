/*
 * Looks component types up by simple name in a shared table, which is filled from the loaded
 * assemblies. Find searches again only when a name is missing, so assemblies loaded since the last
 * search are picked up then. Guard is held around each use of the table and of the set of searched
 * assemblies.
 */
using System.Reflection;

namespace FernWick.Engine;

/// <summary>All component types of the engine and the game, by their names.</summary>
static class ComponentTypes
{
    static readonly Lock Guard = new();
    static readonly HashSet<Assembly> Searched = [];
    static readonly Dictionary<string, List<Type>> Known = [];

    /// <summary>
    /// The types whose name, or the end of whose full name, is the given one: "QEraseMapBoard", "QMatch3.QEraseMapBoard".
    /// </summary>
    public static IReadOnlyList<Type> Find(string name)
    {
        string simple = name[(name.LastIndexOf('.') + 1)..];
        lock (Guard)
        {
            if (!Known.ContainsKey(simple)) SearchNewAssemblies();
            if (!Known.TryGetValue(simple, out List<Type>? types)) return [];
            // "QMatch3.QEraseMapBoard" is looked up as "QEraseMapBoard", then narrowed by full
            // name. The dot put in front stops a match in the middle of a namespace's name.
            return simple == name ? types : types.FindAll(t => t.FullName!.EndsWith("." + name, StringComparison.Ordinal));
        }
    }

    public static IEnumerable<string> Names
    {
        get { lock (Guard) return [.. Known.Keys]; }
    }

    static void SearchNewAssemblies()
    {
        string engine = typeof(Component).Assembly.GetName().Name!;
        foreach (Assembly assembly in AppDomain.CurrentDomain.GetAssemblies())
        {
            // Add returns false for an assembly already searched, which keeps its types from being
            // listed twice.
            if (assembly.IsDynamic || !Searched.Add(assembly)) continue;
            if (assembly != typeof(Component).Assembly && !Array.Exists(assembly.GetReferencedAssemblies(), a => a.Name == engine))
                continue;
            foreach (Type type in assembly.GetTypes())
            {
                if (type.IsAbstract || type.IsGenericType || !type.IsSubclassOf(typeof(Component))) continue;
                if (!Known.TryGetValue(type.Name, out List<Type>? types)) Known[type.Name] = types = [];
                types.Add(type);
            }
        }
    }
}
