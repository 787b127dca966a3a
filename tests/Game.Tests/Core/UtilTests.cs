using System.Collections;

namespace FernWick.Game.Tests;

public class UtilTests
{
    [Theory]
    [InlineData(2, 0, 0, 5)]
    [InlineData(2, 0, 0, 0)]    // no weight at all: the last
    [InlineData(-1)]
    public void Picks_by_weight(int index, params int[] weights)
    {
        for (int i = 0; i < 50; i++) Assert.Equal(index, GameUtils.RandomIndexByWeight(weights));
    }

    [Fact]
    public void Shuffling_moves_every_element()
    {
        for (int run = 0; run < 50; run++)
        {
            int[] list = [0, 1, 2, 3];
            GameUtils.ArrayShuffle(list);
            Assert.Equal([0, 1, 2, 3], list.Order());
            Assert.DoesNotContain(list.Select((value, i) => value == i), stays => stays);
        }
    }

    [Theory]
    [InlineData("(1,2),(3,4)", "1,2|3,4")]
    [InlineData("(5),()", "5")]
    [InlineData("7, 8,x,-9", "7,8,-9")]
    [InlineData(null, "")]
    public void Reads_groups_of_ids(string? text, string groups)
    {
        var results = new List<List<int>> { new() { 1 } };
        GameUtils.SplitStringToIdArrays(results, text);
        Assert.Equal(groups, string.Join('|', results.Select(ids => GameUtils.JoinIdsToString(ids))));
    }

    [Fact]
    public void Hash_of_a_text_never_changes()
    {
        Assert.Equal(193415941u, GameUtils.HashString("abc"));
        Assert.Equal(3, GameUtils.GroupByString("abc"));
    }

    [Theory]
    [InlineData("aaaa", "aa", "0,1,2")]
    [InlineData("B1UE", "blue", "0")]
    [InlineData("lliar", "liar", "1")]      // begins inside a partial match of look-alikes
    [InlineData("aabaaabaaab", "aabaaab", "0,4")] // the table itself has to fall back
    [InlineData("blue", "", "")]
    [InlineData("b", "blue", "")]
    public void Finds_forbidden_words_in_disguise(string text, string word, string places) =>
        Assert.Equal(places, GameUtils.JoinIdsToString(GameUtils.KMPSearch(text, word)));

    [Theory]
    [InlineData("Monday", DayOfWeek.Monday)]
    [InlineData("monday", DayOfWeek.Friday)]
    [InlineData("1", DayOfWeek.Friday)]
    [InlineData(null, DayOfWeek.Friday)]
    public void Takes_only_exact_names(string? name, DayOfWeek day) =>
        Assert.Equal(day, GameUtils.TryParseEnum(name, DayOfWeek.Friday, true));

    [Theory]
    [InlineData(3, 4, 6)]
    [InlineData(-10, 0, 10)]
    [InlineData(10, 10, 13)]
    public void Distance_in_a_hurry(float x, float z, int distance) => Assert.Equal(distance, GameUtils.FastDistance(x, z));

    [Theory]
    [InlineData(-1, 0)]
    [InlineData(0.5f, 5)]
    [InlineData(2, 10)]
    public void Eases_from_end_to_end(float t, float value) => Assert.Equal(value, GameUtils.CircBoth(0, 10, t));

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(5000)]
    public void Compressed_bytes_come_back(int length)
    {
        byte[] data = [.. Enumerable.Range(0, length).Select(i => (byte)(i * i))];
        byte[] packed = GameUtils.CompressToArray(data);
        Assert.Equal(0, packed[^1]);
        Assert.Equal(data, GameUtils.DecompressToArray(packed));
    }

    [Fact]
    public void A_message_has_its_lowest_byte_first_except_in_numbers_with_decimals()
    {
        var message = new QByteBuffer();
        message.WriteShort(258);
        message.WriteFloat(1);
        message.WriteString("é");
        message.WriteInt(9);
        byte[] bytes = message.ToBytes();
        Assert.Equal("02013F8000000200C3A909000000", Convert.ToHexString(bytes));

        var read = new QByteBuffer(bytes);
        Assert.Equal((258, 1f, "é"), (read.ReadShort(), read.ReadFloat(), read.ReadString()));
        Assert.Empty(read.ReadBytes());     // nine bytes promised, none left
        Assert.Throws<InvalidDataException>(() => new QByteBuffer([255, 255, 255, 255]).ReadBytes());
        Assert.Throws<ArgumentException>(() => message.WriteString(new string('a', 65536)));
        message.Close();
        Assert.Throws<ObjectDisposedException>(message.ToBytes);
    }

    [Fact]
    public void Numbers_hide_a_text()
    {
        int[] data = [7, 0, 0];
        data[1] = ('H' | 'i' << 8) ^ QCustomDecrypt.KeyAfter(7);
        Assert.Equal("Hi", QCustomDecrypt.CustomDecrypt(data));
        Assert.Equal("", QCustomDecrypt.CustomDecrypt([7]));
    }

    [Theory]
    [InlineData(0, 0.5f, 0.4375f)]  // the tangent at the end is half as long
    [InlineData(1, 0.5f, 1.5f)]
    [InlineData(3, 0, 3)]
    public void A_spline_runs_through_its_points(int from, float t, float x)
    {
        var spline = new SimpleSpline();
        for (int i = 0; i < 4; i++) spline.AddPoint(new Vector3(i, 0, 0));
        Assert.Equal(new Vector3(x, 0, 0), spline.Interpolate(from, t));
        Assert.Equal(new Vector3(3, 0, 0), spline.Interpolate(1));
    }

    [Fact]
    public void The_greatest_comes_first()
    {
        var random = new Random(4);
        int[] numbers = [.. Enumerable.Range(0, 200).Select(_ => random.Next(50))];
        var queue = new PriorityQueue<int>(1);
        foreach (int number in numbers) queue.Push(number);
        Assert.Equal(numbers.OrderDescending(), numbers.Select(_ => queue.Pop()));
        Assert.Throws<InvalidOperationException>(() => queue.Pop());
    }

    [Fact]
    public void Pools_give_back_what_they_got()
    {
        var thrownAway = new List<string>();
        var spares = new DevCore.EasyPool<string>(2, () => "new", _ => { }, thrownAway.Add);
        spares.Push(["a", "b", "c"]);
        Assert.Equal(["c"], thrownAway);
        Assert.Equal(["a", "b", "new"], [spares.Pop(), spares.Pop(), spares.Pop()]);

        int resets = 0;
        var uniform = new ObjPoolUniform<object>(0, _ => resets++);
        object[] first = [uniform.New(), uniform.New()];
        uniform.ResetAll();
        Assert.Equal(first, [uniform.New(), uniform.New()]);
        Assert.Equal(2, resets);
    }

    [Fact]
    public void Comparers_order_what_is_odd()
    {
        var doubles = DevCore.DoubleComparer.Instance;
        Assert.False(doubles.Equals(double.NaN, double.NaN));
        Assert.True(doubles.Compare(double.NaN, 1) < 0);
        Assert.Equal(doubles.GetHashCode(0.0), doubles.GetHashCode(-0.0));
        Assert.True(DevCore.UintComparer.Instance.Compare(uint.MaxValue, 1) > 0);
        Assert.Equal(-1, ((IComparer)doubles).Compare(null, 1.0));
        Assert.Throws<ArgumentException>(() => ((IComparer)doubles).Compare("1", 1.0));
    }
}
