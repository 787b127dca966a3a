using System.Reflection;
using GameEvents;
using QMatch3;

namespace FernWick.Game.Tests;

public sealed class EventCatalogueTests
{
    public EventCatalogueTests() => _ = new World(new SetClock());

    [Fact]
    public void Each_event_goes_back_to_the_pool_as_if_new()
    {
        List<Type> events = typeof(QGameEvent).Assembly.GetTypes()
            .Where(type => type is { IsAbstract: false, ContainsGenericParameters: false } && type.IsSubclassOf(typeof(QGameEvent)))
            .ToList();
        Assert.Contains(typeof(PlaySound), events);

        foreach (Type type in events)
        {
            var sent = (QGameEvent)Activator.CreateInstance(type)!;
            FieldInfo[] fields = type.GetFields(BindingFlags.Public | BindingFlags.Instance);
            foreach (FieldInfo field in fields) field.SetValue(sent, Something(field.FieldType));
            QEventManager.Instance.Send(sent);
            Assert.All(fields, field => Assert.Equal(Nothing(field.FieldType), field.GetValue(sent)));
        }

        static object? Nothing(Type type) => type.IsValueType ? Activator.CreateInstance(type) : null;
        static object? Something(Type type) =>
            type == typeof(bool) ? true : type.IsPrimitive ? Convert.ChangeType(7, type)
            : type.IsEnum ? Enum.ToObject(type, 1) : type == typeof(string) ? "x" : Nothing(type);
    }

    [Fact]
    public void Factories_fill_what_follows_from_their_arguments()
    {
        Assert.Equal(0u, EraseSetActionAllowed.Create().mask);
        Assert.Equal((uint)(QEraseActionType.TAP | QEraseActionType.SLIDE),
            EraseSetActionAllowed.Create(QEraseActionType.TAP, QEraseActionType.SLIDE).mask);
        Assert.Equal("1", IntroTrigger.PropAnimDone(QUserData.ItemType.COIN).info);
        Assert.Equal("", PlaySound.Create(ButtonSound.None).audioName);
        Assert.Equal(QUserData.ItemType.INVALID, UserAddItem.Create(5, 1, "mail").itemType);
        Assert.False(EraseStartGame.Create(1, [], null!, []).isEditor);
        Assert.Null(GameToHome.Create().onCovered);
    }
}
