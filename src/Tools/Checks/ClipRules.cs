using System.Xml;
using System.Xml.Linq;

namespace FernWick.Tools;

/// <summary>Every clip can be read, and those that templates list for their objects exist.</summary>
sealed class ClipRules : ContentRules
{
    public override void Check()
    {
        foreach (string fault in World.Current.Get<AnimationClips>().Check()) Fault(fault);
        foreach (string file in Directory.GetFiles(Files.Root, "*.xml", SearchOption.AllDirectories)) CheckTemplate(file);
    }

    void CheckTemplate(string file)
    {
        XDocument template;
        try { template = XDocument.Load(file, LoadOptions.SetLineInfo); }
        catch (XmlException) { return; } // reported by the check of the templates

        foreach (XElement element in template.Descendants())
        {
            if (element.Name.LocalName is not ("Animator" or "with.Animator")) continue;
            string names = $"{(string?)element.Attribute("clips")} {(string?)element.Attribute("auto")}";
            foreach (string name in names.Split(' ', StringSplitOptions.RemoveEmptyEntries))
                if (!name.Contains('{') && !Files.Exists($"Clips/{name}.xml"))
                    Fault($"{Path.GetRelativePath(Files.Root, file)}, line {((IXmlLineInfo)element).LineNumber}: "
                    + $"there is no clip '{name}'.");
        }
    }
}
