using System.Xml;
using System.Xml.Linq;

namespace FernWick.Engine;

/// <summary>
/// A template as written. One whose outermost element is called Template has parameters: its attributes name them and give their
/// defaults, and its single child is the thing itself.
/// </summary>
sealed class TemplateFile
{
    TemplateFile(string path, XElement element, Dictionary<string, string>? parameters) =>
        (Path, Element, Parameters) = (path, element, parameters);

    /// <summary>Below the content folder, with its extension.</summary>
    public string Path { get; }
    public XElement Element { get; }
    public Dictionary<string, string>? Parameters { get; }

    /// <summary>Null when the text is no template; the faults tell why.</summary>
    public static TemplateFile? Read(string path, string text, List<TemplateFault> faults)
    {
        XElement root;
        try { root = XDocument.Parse(text, LoadOptions.SetLineInfo).Root!; }
        catch (XmlException e)
        {
            faults.Add(new(path, e.LineNumber, e.Message));
            return null;
        }
        if (root.Name.LocalName != "Template") return new TemplateFile(path, root, null);

        if (root.Elements().Count() != 1)
        {
            faults.Add(new(path, LineOf(root), $"<Template> holds one element, not {root.Elements().Count()}."));
            return null;
        }
        return new TemplateFile(path, root.Elements().First(), root.Attributes().ToDictionary(a => a.Name.LocalName, a => a.Value));
    }

    public static int LineOf(XObject part) => ((IXmlLineInfo)part).LineNumber;
}
