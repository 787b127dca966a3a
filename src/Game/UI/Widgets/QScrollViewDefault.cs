namespace FernWick.Game;

/// <summary>Opens a scroll view at its top or at its end, also when the content still grows during the first frames.</summary>
public sealed class QScrollViewDefault : Component
{
    public enum Pos { TOP, BOTTOM }

    int _framesLeft = 10;

    public Pos defaultPos;

    public override void LateUpdate(float dt)
    {
        if (Node.Get<ScrollView>() is { } view) ResetScrollView(view);
        if (--_framesLeft == 0) Enabled = false;
    }

    public void ResetScrollView(ScrollView view)
    {
        view.Stop();
        view.NormalizedPosition = view.NormalizedPosition with { Y = defaultPos == Pos.TOP ? 1 : 0 };
    }
}
