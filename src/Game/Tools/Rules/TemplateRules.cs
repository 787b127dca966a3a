namespace FernWick.Game;

/// <summary>Every template can be read, and finds the classes, members, nodes and pictures that it names.</summary>
sealed class TemplateRules : ContentRules
{
    public override void Check()
    {
        foreach (var fault in Templates.Check()) Fault(fault.ToString());
    }
}
