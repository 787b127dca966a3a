/*
 * Checks the generated message classes by filling each through its descriptor and comparing what
 * encoding, cloning and merging make of it. Messages supplies the types and values, so a new
 * message class is covered without a change here. Clone and Merged reach the typed methods of the
 * generated classes, and ClearAtEveryDepth shows whether a clone shares parts with its source.
 */
using System.Collections;
using static FernWick.Protocol.Tests.Messages;

namespace FernWick.Protocol.Tests;

/// <summary>What holds for all message classes alike.</summary>
public class EveryMessageTests
{
    [Fact]
    public void A_filled_message_survives_encoding_copying_and_merging() => Assert.All(All, type =>
    {
        var message = Filled(type);
        byte[] bytes = message.ToByteArray();
        Assert.Empty(Empty(type).ToByteArray());

        IMessage[] copies = [type.Parser.ParseFrom(bytes), Clone(message), Merged(Empty(type), message)];
        foreach (var copy in copies)
        {
            Assert.Equal(message, copy);
            Assert.Equal(message.GetHashCode(), copy.GetHashCode());
            Assert.Equal(bytes, copy.ToByteArray());
        }

        // Merging two messages is the same as reading one after the other.
        var other = Filled(type, seed: 2);
        Assert.Equal(type.Parser.ParseFrom([.. bytes, .. other.ToByteArray()]), Merged(Clone(message), other));

        var itself = Clone(message);
        // Merging a message into itself reads the lists it is adding to; lists of two must end
        // with four elements, as when the bytes are read twice.
        Assert.Equal(type.Parser.ParseFrom([.. bytes, .. bytes]), Merged(itself, itself));

        // Only the clone is emptied, so unchanged bytes of the message prove that the copy was
        // deep.
        ClearAtEveryDepth(Clone(message));
        Assert.Equal(bytes, message.ToByteArray());
    });

    /// <summary>
    /// With just one field set, a comparison that left this field out would find the message equal
    /// to an empty one.
    /// </summary>
    [Fact]
    public void Every_field_counts_when_messages_are_compared() =>
        Assert.All(All.SelectMany(type => type.Fields.InDeclarationOrder()), field =>
        {
            var message = Empty(field.ContainingType);
            Fill(message, field);
            Assert.NotEqual(Empty(field.ContainingType), message);
        });

    /// <summary>
    /// IMessage has no Clone, so the call is bound at run time to the method of the actual class.
    /// </summary>
    static IMessage Clone(IMessage message) => ((dynamic)message).Clone();

    static IMessage Merged(IMessage target, IMessage source)
    {
        ((dynamic)target).MergeFrom((dynamic)source);
        return target;
    }

    static void ClearAtEveryDepth(IMessage message)
    {
        foreach (var field in message.Descriptor.Fields.InDeclarationOrder())
        {
            object value = field.Accessor.GetValue(message);
            // The parts must be cleared before the field is, since clearing it drops the way to
            // them. A single value is wrapped in an array to be treated like a list.
            foreach (var part in (value as IList ?? new[] { value }).OfType<IMessage>()) ClearAtEveryDepth(part);
            field.Accessor.Clear(message);
        }
    }
}
