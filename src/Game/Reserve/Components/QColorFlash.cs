/*
 * Recolours the object's graphic at each LateUpdate, along a sine over world time.
 */
namespace FernWick.Game;

/// <summary>Lets a graphic pulse between two colours.</summary>
public sealed class QColorFlash : Component
{
    Graphic? _graphic;

    public Color color1 = Color.White;
    public Color color2 = Color.Clear;
    public float interval = 1;

    protected override void OnStarted() => _graphic = Node.Get<Graphic>();

    public override void LateUpdate(float dt)
    {
        if (_graphic is null) return;
        // Shifts the sine from -1..1 to 0..1. With interval 1, a time of 0.25 gives k = 1, color2;
        // 0.75 gives 0, color1.
        float k = (MathF.Sin((float)(World.Time.Total % interval) / interval * MathF.Tau) + 1) / 2;
        _graphic.Color = Color.Lerp(color1, color2, k);
    }
}
