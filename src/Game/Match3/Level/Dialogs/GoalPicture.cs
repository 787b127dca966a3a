namespace QMatch3;

/// <summary>The pictures of what is to be collected.</summary>
public static class GoalPicture
{
    const string Folder = "Match3/Texture/elements/";

    /// <summary>The tint for sand, which is otherwise as pale as the paper below the goals.</summary>
    static readonly Color Toasted = new(255, 214, 150);

    /// <summary>A goal without a picture in its table leaves the image as it is.</summary>
    public static void Show(Image icon, QLvTarget goal)
    {
        if (QTableManager.Instance.GetM3GoalByID(goal) is not { Resource.Length: > 0 } row) return;
        icon.SetPicture(Folder + row.Resource);
        icon.Color = goal == QLvTarget.SAND ? Toasted : Color.White;
        icon.Node.Scale = new(row.Scale);
    }
}
