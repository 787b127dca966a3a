using System.Globalization;

namespace QMatch3;

/// <summary>A rack with a towel for each colour that it still wants.</summary>
public sealed class QEraseRainbowCakeView : QEraseElementView
{
    /// <summary>One for each colour, in the order of <see cref="RainBowColor"/>.</summary>
    public Image[] colorSprites = null!;
    public Node towelParent = null!;
    public Particles[] effects = null!;

    /// <summary>Where the template hangs its towels, from left to right.</summary>
    float[]? _hooks;

    public override void InitElement(QEraseElement element)
    {
        base.InitElement(element);
        Node.SortingOrder = QEraseDefine.ElementLayerToOrder(element.layer, false);
        UpdateColor(true);
    }

    /// <summary>Shows the towels that are still there, and lets them close up when asked to.</summary>
    public void UpdateColor(bool fixTowelPosition)
    {
        if (string.IsNullOrEmpty(element.param)) return;
        int colors = element.GetCommonValue(QEraseElement.CommonIntKey.COLOR);
        if (colors == 0) colors = int.Parse(element.param, CultureInfo.InvariantCulture);
        for (int i = 0; i < colorSprites.Length; i++) colorSprites[i].Node.SetActive((colors & (int)RainBowColor.Blue << i) != 0);
        if (fixTowelPosition) FixTowelPosition();
    }

    void FixTowelPosition()
    {
        // Not read in OnCreated, which comes too late for a later page: that is filled before it is shown.
        _hooks ??= [.. towelParent.Children.Select(towel => towel.LocalPosition.X)];
        int shown = 0;
        foreach (Node towel in towelParent.Children)
            if (towel.ActiveSelf) towel.LocalPosition = new(_hooks[shown++], 0);
    }

    /// <param name="eraseColor">The colour's place in <see cref="RainBowColor"/>, 1 for blue.</param>
    public void PlayFx(int eraseColor)
    {
        Particles effect = effects[eraseColor - 1];
        effect.Node.LocalPosition = colorSprites[eraseColor - 1].Node.LocalPosition;
        effect.Restart();
    }

    public Vector2 GetTowelPostion(int eraseColor) => colorSprites[eraseColor - 1].Node.WorldPosition;
    public void PlayAniamtion(string name) => PlayAnimation(name);
}
