using System.Globalization;

namespace FernWick.Game;

/// <summary>Random choices, and helpers for collections and lists of ids.</summary>
public static partial class GameUtils
{
    /// <summary>An index, each as likely as its weight. Without any weight the last one.</summary>
    public static int RandomIndexByWeight(int[] weight)
    {
        float rest = QRandom.Source.NextSingle() * weight.Sum();
        for (int i = 0; i < weight.Length; i++)
        {
            if (rest < weight[i]) return i;
            rest -= weight[i];
        }
        return weight.Length - 1;
    }

    public static T RandomElement<T>(IReadOnlyList<T> list) => list[QRandom.Source.Next(list.Count)];

    public static T RandomElementByWeight<T>(T[] list, int[] weight) => list[RandomIndexByWeight(weight)];

    /// <summary>Shuffles so that every element leaves its place.</summary>
    public static void ArrayShuffle<T>(T[] list)
    {
        for (int last = list.Length - 1; last > 0; last--)
        {
            int other = QRandom.Source.Next(last);
            (list[last], list[other]) = (list[other], list[last]);
        }
    }

    public static HashSet<T> AddRange<T>(HashSet<T> set, IEnumerable<T> block)
    {
        set.UnionWith(block);
        return set;
    }

    public static T[] CollectionToArray<T>(ICollection<T> col) => [.. col];

    public static string ToPrettyString<K, V>(IReadOnlyDictionary<K, V> dict) =>
        "{" + string.Concat(dict.Select(entry => $" {entry.Key}={entry.Value} ")) + "}";

    /// <summary>Fills the list with all whole numbers of the text; whatever else stands between the separators is skipped.</summary>
    public static void SplitStringToIds(List<int> result, string str, char sep = ',')
    {
        result.Clear();
        foreach (var piece in str.AsSpan().Split(sep))
            if (int.TryParse(str.AsSpan(piece), NumberStyles.Integer, CultureInfo.InvariantCulture, out int id)) result.Add(id);
    }

    public static string JoinIdsToString(List<int> ids, char sep = ',') => string.Join(sep, ids);

    /// <summary>Reads groups of ids such as (1,2),(3,4). Groups without an id are left out.</summary>
    public static void SplitStringToIdArrays(
        List<List<int>> results, string? str, char sepBase = ',', char sepLeft = '(', char sepRight = ')')
    {
        results.Clear();
        if (str is null) return;
        foreach (string group in str.Replace(" ", "").Split(sepLeft))
        {
            var ids = new List<int>();
            SplitStringToIds(ids, group.Trim().TrimEnd(sepRight, sepBase), sepBase);
            if (ids.Count > 0) results.Add(ids);
        }
    }

    /// <summary>A hash that is the same in every run, which string.GetHashCode is not.</summary>
    public static uint HashString(string str)
    {
        uint hash = 5381;
        for (int i = str.Length - 1; i >= 0; i--) hash = unchecked(hash * 33) ^ str[i];
        return hash;
    }

    /// <summary>Spreads texts over groups, numbered from 0.</summary>
    public static int GroupByString(string str, int groupCount = 6) => (int)(HashString(str) % (25 * (uint)groupCount) / 25);

    public static int Bool2Int(bool b) => b ? 1 : 0;
    public static bool Int2Bool(int i) => i != 0;
}
