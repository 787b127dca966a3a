namespace FernWick.Game;

/// <summary>
/// Makes a class an event. The parameters of its constructor are its fields; the fields themselves, the factory Create with the same
/// parameters and the reset for the pool are generated. A class without parameters is raised with the Create() of its base.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class EventAttribute : Attribute;
