namespace FernWick.Tools;

/// <summary>Every template can be read, and finds the classes, members, nodes and pictures that it names.</summary>
sealed class TemplateRules : ContentRules
{
    public override void Check()
    {
        foreach (var fault in Templates.Check()) Fault(fault.ToString());
        foreach (string folder in (string[])["Dialogs/", "Kit/"])
            foreach (string path in ProgramTexts.PathsIn(folder))
                if (!Templates.Exists(path)) Fault($"The program asks for the template {path}, and there is none");
    }
}
