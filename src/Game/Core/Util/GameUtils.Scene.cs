namespace FernWick.Game;

/// <summary>Searching and changing the tree of nodes.</summary>
public static partial class GameUtils
{
    // ---- searching

    /// <summary>
    /// A node of that name below this one. Among its direct children the last one wins, also over one found further down.
    /// </summary>
    public static Node? FindChildRecursive(Node parent, string childName)
    {
        Node? found = null;
        foreach (Node child in parent.Children)
            if (child.Name == childName) found = child;
            else found ??= FindChildRecursive(child, childName);
        return found;
    }

    /// <summary>The component of a node of that name below this one. A direct child wins over what was found further down.</summary>
    public static T? FindChildRecursiveNameAndType<T>(Node parent, string childName) where T : class
    {
        T? found = null;
        foreach (Node child in parent.Children)
        {
            if (child.Name == childName && child.Get<T>() is { } match) return match;
            found ??= FindChildRecursiveNameAndType<T>(child, childName);
        }
        return found;
    }

    /// <summary>The first such component below this node, not on itself; inactive nodes count.</summary>
    public static T? FindChildTypeRecursive<T>(Node parent) where T : class
    {
        foreach (Node child in parent.Children)
            if (child.GetBelow<T>(inactiveToo: true) is { } found) return found;
        return null;
    }

    public static List<T> FindChildTypeRecursive<T>(Node parent, List<T> list) where T : class
    {
        foreach (Node child in parent.Children)
        {
            if (child.Get<T>() is { } match) list.Add(match);
            FindChildTypeRecursive(child, list);
        }
        return list;
    }

    public static T? FindParentType<T>(Node self) where T : class => self.GetAbove<T>();
    public static T? GetComponentInSelfOrChild<T>(Node trans) where T : class => trans.GetBelow<T>();
    public static T GetOrAddComponent<T>(Node go) where T : Component, new() => go.GetOrAdd<T>();

    // ---- changing

    /// <summary>The children are gone at the end of the frame.</summary>
    public static void RemoveAllChildren(Node parent)
    {
        foreach (Node child in parent.Children) child.Destroy();
    }

    public static void SetLayerRecursive(Node parent, SortingLayer layer)
    {
        parent.SortingLayer = layer;
        foreach (Node child in parent.Children) SetLayerRecursive(child, layer);
    }

    /// <summary>Lets the pointer pass through everything but buttons.</summary>
    public static void DisableRaycastTargetRecursive(Node root)
    {
        if (root.Get<Graphic>() is { } graphic && root.Get<Button>() is null) graphic.Touchable = false;
        foreach (Node child in root.Children) DisableRaycastTargetRecursive(child);
    }

    /// <summary>Draws the node and all below it in that layer and order.</summary>
    public static void SetRenderLayerAndOrder(Node go, string layer, int order)
    {
        (go.SortingLayer, go.SortingOrder) = (ParseEnum<SortingLayer>(layer), order);
        foreach (Node child in go.Children) FollowParent(child);

        static void FollowParent(Node node)
        {
            (node.SortingLayer, node.SortingOrder) = (null, null);
            foreach (Node child in node.Children) FollowParent(child);
        }
    }

    public static void SetVisible(Component? component, Node go, bool isVisible) => go.ActiveSelf = isVisible;

    /// <summary>One unit for each pixel, however finely the picture is drawn.</summary>
    public static void SetNativeSizeWithoutUnitScale(Image? img)
    {
        if (img?.Picture is { } picture) img.Node.Size = new(picture.Width, picture.Height);
    }

    // ---- asking

    public static bool IsPointerOverUIObject() => World.Current.Get<Pointer>().IsOverInterface;

    /// <summary>The node's rectangle in the other node's space.</summary>
    public static Rect GetRelativeBoundRect(Node parentTrans, Node trans)
    {
        Vector2 a = trans.ToWorldPoint(trans.Rect.Min), b = trans.ToWorldPoint(trans.Rect.Max);
        return Rect.Between(parentTrans.FromWorld(Vector2.Min(a, b)), parentTrans.FromWorld(Vector2.Max(a, b)));
    }

    /// <summary>Negative when A comes first: parents before children, earlier siblings and all below them before later ones.</summary>
    public static int CompareHierarchy(Node A, Node B)
    {
        if (A == B) return 0;
        List<Node> aboveA = [A], aboveB = [B];
        GetParents(A, aboveA);
        GetParents(B, aboveB);

        int a = aboveA.FindIndex(aboveB.Contains);
        if (a < 0) return aboveA[^1].SiblingIndex - aboveB[^1].SiblingIndex;
        int b = aboveB.IndexOf(aboveA[a]);
        if (a == 0) return -b;
        return b == 0 ? a : aboveA[a - 1].SiblingIndex - aboveB[b - 1].SiblingIndex;
    }

    public static void GetParents(Node A, List<Node> parents)
    {
        for (Node? above = A.Parent; above is not null; above = above.Parent) parents.Add(above);
    }

    public static Vector2 GetMeshCenter(Node self) => self.Get<Graphic>() is null ? self.WorldPosition : self.WorldRect.Center;

    public static Vector2 GetMeshTop(Node self) =>
        self.Get<Graphic>() is null ? self.WorldPosition : new(self.WorldRect.Center.X, self.WorldRect.Max.Y);

    // ---- particles

    public static void PlayParticalSystem(Node go)
    {
        if (go.Get<Particles>() is not { } particles) return;
        particles.Emits = true;
        particles.Restart();
    }

    public static void PauseParticalSystem(Node go) => go.Get<Particles>()?.Pause();

    public static void StopParticalSystem(Node go)
    {
        if (go.Get<Particles>() is not { } particles) return;
        particles.Emits = false;
        particles.Clear();
    }

    /// <summary>Seconds until the last of all effects on and below the node is over; -1 when one of them never ends.</summary>
    public static float ParticleSystemLength(Node go)
    {
        List<Particles> all = [];
        go.GetAllBelow(all);
        float longest = 0;
        foreach (Particles particles in all)
        {
            if (!particles.Emits) continue;
            if (particles.Length < 0) return -1;
            longest = MathF.Max(longest, particles.Length);
        }
        return longest;
    }

    // ---- pictures of other players

    /// <summary>Shows the picture of this address: one of the game's own by its path, any other once it has come from the web.</summary>
    public static void OverrideSpriteByURL(Component? owner, Image? img, string? url, bool withCache = true) =>
        World.Current.Get<WebPictures>().Show(owner, img, url, withCache);

    /// <summary>A picture that is still on its way to the image will not be shown.</summary>
    public static void ClearImageMap(Image comp) => World.Current.Get<WebPictures>().Forget(comp);
}
