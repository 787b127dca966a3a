using System.Collections;

namespace FernWick.Protocol.Tests;

/// <summary>Finds and fills messages by their descriptors, so that a new message is tested without a new test.</summary>
static class Messages
{
    /// <summary>Every message type, nested ones included.</summary>
    public static readonly MessageDescriptor[] All =
    [
        .. typeof(ErrorMsg).Assembly.GetTypes()
            .Where(type => type.IsAssignableTo(typeof(IMessage)))
            .OrderBy(type => type.FullName, StringComparer.Ordinal)
            .Select(type => ((IMessage)Activator.CreateInstance(type)!).Descriptor),
    ];

    public static byte[] Bytes(string hex) => Convert.FromHexString(hex.Replace(" ", ""));

    public static string Hex(IMessage message) => BitConverter.ToString(message.ToByteArray()).Replace('-', ' ');

    public static IMessage Empty(MessageDescriptor type) => (IMessage)Activator.CreateInstance(type.ClrType)!;

    /// <summary>Sets every field at every depth, lists to two elements. Different seeds give different values, except for bools.</summary>
    public static IMessage Filled(MessageDescriptor type, int seed = 1)
    {
        var message = Empty(type);
        foreach (var field in type.Fields.InDeclarationOrder()) Fill(message, field, seed);
        return message;
    }

    public static void Fill(IMessage message, FieldDescriptor field, int seed = 1)
    {
        int number = (seed * 100) + field.FieldNumber;
        if (!field.IsRepeated)
        {
            field.Accessor.SetValue(message, Value(field, number));
            return;
        }
        var list = (IList)field.Accessor.GetValue(message);
        list.Add(Value(field, number));
        list.Add(Value(field, number + 50));
    }

    static object Value(FieldDescriptor field, int number) => field.FieldType switch
    {
        FieldType.Int32 => -number,
        FieldType.Int64 => (long)number << 32, // lost by any test of the low half alone
        FieldType.Bool => true,
        FieldType.Float => number + 0.5f,
        FieldType.Double => number + 0.1,
        FieldType.String => $"é{number}",
        FieldType.Bytes => ByteString.CopyFrom(BitConverter.GetBytes(number)),
        FieldType.Enum => Enum.ToObject(field.EnumType.ClrType, number), // mostly a number without a name
        FieldType.Message => Filled(field.MessageType, number % 1000),
        _ => throw new NotSupportedException($"No test value for {field.FullName}, a {field.FieldType}."),
    };
}
