/*
 * Guards the compiled schemas against unnoticed change, by the size of some descriptors, by totals
 * over the schema files and by the JSON text of sample messages. The totals are exact, so adding a
 * message, field or enum means changing the numbers here too.
 */
namespace FernWick.Protocol.Tests;

public class SchemaTests
{
    [Theory] // a name with a letter too many, or an option, changes the size
    [InlineData("userdata.proto", 2164)]
    [InlineData("bag.proto", 1361)]
    [InlineData("misc.proto", 798)]
    [InlineData("mail.proto", 345)]
    public void A_descriptor_has_the_size_that_peers_know(string file, int size) =>
        Assert.Equal(size, Messages.All.First(type => type.File.Name == file).File.SerializedData.Length);

    [Fact]
    public void Every_schema_file_is_compiled_whole()
    {
        // Files without messages can't be found through Messages.All, so they are listed by hand.
        FileDescriptor[] onlyEnums = [MsgidReflection.Descriptor, ReasonReflection.Descriptor];
        FileDescriptor[] files = [.. Messages.All.Select(type => type.File).Distinct(), .. onlyEnums];
        Assert.Equal(17, files.Length);
        Assert.Equal(196, Messages.All.Length);
        Assert.Equal(557, Messages.All.Sum(type => type.Fields.InDeclarationOrder().Count));
        // Enums at the top level are counted by file, and those nested in a message by message.
        Assert.Equal(33, files.Sum(file => file.EnumTypes.Count) + Messages.All.Sum(type => type.EnumTypes.Count));
        Assert.All(files, file => Assert.Null(file.GetOptions()));
    }

    [Fact]
    public void The_text_of_a_message_is_JSON()
    {
        var upload = new BonusUploadReq { Data = new() { CostTime = 5 }, IsNewRecord = true };
        Assert.Equal("""{"data":{"costTime":5},"isNewRecord":true}""", Text(upload));
        // The JSON form of protobuf writes 64-bit integers as strings, hence the quotes around 5
        // here and none above.
        Assert.Equal("""{"coin":"5"}""", Text(new BonusSignupRsp { Coin = 5 }));
        // An enum value appears under its name in the schema, not under its C# name.
        Assert.Equal("""{"reason":"RCChestTour"}""", Text(new SyncMoneyRsp { Reason = ReasonCode.RcchestTour }));

        static string Text(IMessage message) => message.ToString()!.Replace(" ", "");
    }
}
