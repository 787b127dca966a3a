namespace FernWick.Engine;

/// <summary>A garish marker with the error message, shown in place of a faulty element of a template.</summary>
static class FaultMark
{
    public static void Put(Node node, string fault)
    {
        var mark = new Node("Fault", node) { SizeDelta = new(96, 96), Touchable = false };
        mark.Add<Image>().Picture = node.World.Get<Pictures>().Get("fault");
        var text = new Node("Text", mark) { SizeDelta = new(320, 96) };
        Label label = text.Add<Label>();
        label.Style = "label.caption";
        label.Tags = false;
        label.Wrap = true;
        label.Text = fault;
    }
}
