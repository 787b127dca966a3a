using static FernWick.Protocol.Tests.Messages;

namespace FernWick.Protocol.Tests;

/// <summary>One test for each replacement of MendMessages.targets, which a new protoc could make miss without a word.</summary>
public class MendedCodeTests
{
    [Theory] // field 100, which no message has
    [InlineData("A0 06 05")]
    [InlineData("A2 06 01 61")]
    [InlineData("A3 06 08 01 A4 06")] // a whole group
    public void An_undeclared_field_leaves_no_trace(string hex) => Assert.All(All, type =>
    {
        var message = Filled(type);
        var read = type.Parser.ParseFrom([.. Bytes(hex), .. message.ToByteArray()]);
        Assert.Equal(message, read);
        Assert.Equal(Hex(message), Hex(read));
    });

    [Fact]
    public void Floats_compare_as_numbers()
    {
        var floats = All.SelectMany(type => type.Fields.InDeclarationOrder())
            .Where(field => field.FieldType is FieldType.Float or FieldType.Double).ToList();
        Assert.NotEmpty(floats);
        Assert.All(floats, field =>
        {
            Assert.True(With(field, -0.0).Equals(With(field, 0.0)));
            Assert.False(With(field, double.NaN).Equals(With(field, double.NaN)));
        });
    }

    static IMessage With(FieldDescriptor field, double value)
    {
        var message = Empty(field.ContainingType);
        field.Accessor.SetValue(message, field.FieldType == FieldType.Float ? (float)value : (object)value);
        return message;
    }

    [Fact] // from a coded stream, because the parser of an array notices by itself that bytes are left
    public void A_stray_end_of_group_is_malformed() => Assert.All(All, type =>
        Assert.Throws<InvalidProtocolBufferException>(() => Empty(type).MergeFrom(new CodedInputStream(Bytes("08 05 0C 08 06")))));
}
