namespace FernWick.Engine;

/// <summary>
/// Makes screens, dialogs, rows and effects from the files below content/, by their path without ending. How to write one stands in
/// content/Dialogs/README.md.
/// </summary>
public static class Templates
{
    public static bool Exists(string path) => Store(null).Exists(path);

    /// <summary>
    /// Makes the template's nodes below the parent, or below the active scene. What is wrong in it is logged with file and line and
    /// shows as a loud mark; a missing template is such a mark altogether.
    /// </summary>
    public static Node Make(string path, Node? parent = null) => Store(parent).Make(path, parent);

    /// <summary>The same, giving the component of that type on its outermost node, or null when there is none.</summary>
    public static T? Make<T>(string path, Node? parent = null) where T : class => Make(path, parent).Get<T>();

    /// <summary>What is wrong in a template, or in all below a folder; "" checks every one. Needs no window.</summary>
    public static IReadOnlyList<TemplateFault> Check(string path = "") => Store(null).Check(path);

    static TemplateStore Store(Node? parent) => (parent?.World ?? World.Current).Get<TemplateStore>();
}
