using static FernWick.Protocol.Tests.Messages;

namespace FernWick.Protocol.Tests;

/// <summary>Whatever the bytes are, decoding gives a message or the invalid-input error, and takes little memory.</summary>
public class BadInputTests
{
    const int MemoryLimitBytes = 1 << 20;

    /// <summary>Arrays and streams take different paths through the runtime: a stream doesn't know how much is left.</summary>
    static readonly Func<MessageParser, byte[], IMessage>[] Readers =
    [
        (parser, bytes) => parser.ParseFrom(bytes),
        (parser, bytes) => parser.ParseFrom(new MemoryStream(bytes)),
    ];

    [Theory]
    [InlineData("08")]                                  // cut after a tag
    [InlineData("0A 03 61")]                            // cut within a text
    [InlineData("12 02 00 00")]                         // tag 0 within a sub-message
    [InlineData("12 01 0C")]                            // end of group within a sub-message
    [InlineData("0E 00")]                               // wire type 6
    [InlineData("0F 00")]                               // wire type 7
    [InlineData("28 80 80 80 80 80 80 80 80 80 80 01")] // a number of 11 bytes
    [InlineData("0A FF FF FF FF 0F")]                   // a negative length
    [InlineData("0A FF FF FF FF 03 61")]                // a gigabyte of text
    [InlineData("12 FF FF FF FF 03 08 01")]             // of sub-message
    [InlineData("7A FF FF FF FF 03 61")]                // of an undeclared field
    [InlineData("0A FF FF FF FF 07 61")]                // a length that overflows when the position is added
    [InlineData("12 FF FF FF FF 07 08 01")]
    [InlineData("7B 08 01")]                            // a group without an end
    [InlineData("7B 74")]                               // with the end of another
    [InlineData("0A 01 FF")]                            // no UTF-8
    public void Malformed_bytes_are_refused(string hex) =>
        Assert.All(Readers, read => Assert.Null(Decode(read, LoginReq.Descriptor, Bytes(hex))));

    [Fact]
    public void A_zero_where_a_tag_is_due_is_not_the_end() =>
        Assert.All(Readers, read => Assert.Null(Decode(read, SetAvatarReq.Descriptor, Bytes("08 05 00 08 06"))));

    [Fact]
    public void A_packed_list_gets_no_memory_for_what_it_only_announces() =>
        Assert.All(Readers, read => Assert.Null(Decode(read, FightInfo.Descriptor, Bytes("0A FF FF FF FF 03 01"))));

    [Theory]
    [InlineData(99, true)]
    [InlineData(101, false)]
    [InlineData(100_000, false)] // would overflow the stack
    public void Groups_nest_only_so_deep(int depth, bool isAccepted)
    {
        byte[] bytes = [.. Enumerable.Repeat<byte>(0x7B, depth), .. Enumerable.Repeat<byte>(0x7C, depth)];
        Assert.All(Readers, read => Assert.Equal(isAccepted, Decode(read, LoginReq.Descriptor, bytes) != null));
    }

    [Fact]
    public void Cut_damaged_and_random_bytes_do_no_harm()
    {
        var random = new Random(1);
        var outcomes = (
            from type in All
            from bytes in Spoil(Filled(type).ToByteArray(), random)
            from read in Readers
            select Decode(read, type, bytes)).ToList();
        Assert.Contains(outcomes, message => message is null);
        Assert.Contains(outcomes, message => message?.CalculateSize() > 0);
    }

    static IEnumerable<byte[]> Spoil(byte[] sound, Random random)
    {
        for (int round = 0; round < 10; round++)
        {
            byte[] noise = new byte[random.Next(1, 40)];
            random.NextBytes(noise);
            yield return noise;
            if (sound.Length == 0) continue;

            int place = random.Next(sound.Length);
            yield return sound[..place];
            yield return [.. sound[..place], noise[0], .. sound[(place + 1)..]];
        }
    }

    /// <summary>Null for the invalid-input error. Any other exception, and too much memory, fail the test.</summary>
    static IMessage? Decode(Func<MessageParser, byte[], IMessage> read, MessageDescriptor type, byte[] bytes)
    {
        long before = GC.GetAllocatedBytesForCurrentThread();
        try
        {
            return read(type.Parser, bytes);
        }
        catch (InvalidProtocolBufferException)
        {
            return null;
        }
        finally
        {
            Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, MemoryLimitBytes);
        }
    }
}
