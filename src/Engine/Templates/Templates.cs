namespace FernWick.Engine;

/// <summary>
/// Makes screens, dialogs, rows and effects from the files below content/, by their path without extension. How to write one stands in
/// content/Dialogs/README.md.
/// </summary>
public static class Templates
{
    public static bool Exists(string path) => Store(null).Exists(path);

    /// <summary>
    /// Instantiates the template below the parent, or below the active scene. Its faults are logged with file and line and shown as a
    /// <see cref="FaultMark"/>; a missing template gives only such a mark.
    /// </summary>
    public static Node Make(string path, Node? parent = null) => Store(parent).Make(path, parent);

    /// <summary>
    /// Instantiates the template and returns the component of that type on its outermost node, or null when there is none.
    /// </summary>
    public static T? Make<T>(string path, Node? parent = null) where T : class => Make(path, parent).Get<T>();

    /// <summary>What is wrong in a template, or in all below a folder; "" checks every one. Needs no window.</summary>
    public static IReadOnlyList<TemplateFault> Check(string path = "") => Store(null).Check(path);

    static TemplateStore Store(Node? parent) => (parent?.World ?? World.Current).Get<TemplateStore>();
}
