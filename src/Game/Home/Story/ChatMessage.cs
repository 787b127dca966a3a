namespace FernWick.Game;

/// <summary>A message on the phone: a bubble beside its sender's face, on the right when the phone's owner wrote it.</summary>
public sealed class ChatMessage : Component
{
    const string NamePrefix = "TID_NAME_";
    const int OwnSide = 2;

    public Label sender = null!, text = null!;
    public Image face = null!, bubble = null!;
    public Node avatar = null!, tail = null!, ownTail = null!;

    /// <summary>The tint of the owner's bubbles.</summary>
    public Color OwnColor { get; set; } = Color.White;

    public void Show(QTableStoryContent.Entry step)
    {
        bool isOwn = step.RolePosition == OwnSide;
        face.SetPicture($"Icons/hero_{step.MobileName.Replace(NamePrefix, "", StringComparison.Ordinal).ToLowerInvariant()}");
        tail.SetActive(!isOwn);
        ownTail.SetActive(isOwn);
        if (!isOwn) return;
        avatar.MoveToFront();
        bubble.Color = OwnColor;
        Get<Row>()!.Align = TextAlign.Right;
    }
}
