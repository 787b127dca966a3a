namespace FernWick.Game;

/// <summary>
/// How a style comes into the room: furniture drops and lands with weight, what hangs unfurls, floors and walls sweep across.
/// A style that is only tried comes quietly; one that is taken gets dust, light and sparkles.
/// </summary>
sealed class FurnitureMotion(Node place, RoomArt.Arrival arrival)
{
    const float SweepSeconds = 0.55f, UnfurlSeconds = 0.34f, FallSeconds = 0.16f, HopSeconds = 0.24f;
    const float DropHeight = 56, HopHeight = 76;
    const float EffectSeconds = 2.5f;

    /// <summary>Narrower furniture gets fewer particles, because the full burst would hide it.</summary>
    const float FullBurstWidth = 600;

    static readonly Vector2 Stretched = new(0.97f, 1.04f), Nudged = new(1.03f, 0.95f), Squashed = new(1.08f, 0.87f);

    Sequence? _movement;

    float RevealSeconds => arrival == RoomArt.Arrival.Sweeps ? SweepSeconds : UnfurlSeconds;
    FillKind Direction => arrival == RoomArt.Arrival.Sweeps ? FillKind.LeftToRight : FillKind.TopToBottom;

    public void Replace(FurnitureArt old, FurnitureArt art, bool isTaken)
    {
        Sequence movement = Begin();
        if (arrival == RoomArt.Arrival.Drops) old.Leave(0, FallSeconds / 2);
        else old.Leave(RevealSeconds * (arrival == RoomArt.Arrival.Sweeps ? 1 : 0.4f), FallSeconds);
        if (art.Picture is not { } piece) return;

        if (art.Shadow is { } shadow)
        {
            shadow.Alpha = 0;
            movement.Insert(0, shadow.FadeTo(1, UnfurlSeconds));
        }
        if (arrival != RoomArt.Arrival.Drops)
        {
            Reveal(movement, piece, art.Outline!);
            if (isTaken) Gleam(piece);
            return;
        }
        Vector2 foot = piece.Node.Position;
        piece.Node.Position = foot + new Vector2(0, DropHeight);
        piece.Node.Alpha = 0;
        movement.Insert(0, piece.Node.FadeTo(1, FallSeconds / 2));
        Land(movement, 0, piece, foot, isTaken);
    }

    /// <summary>Celebrates the choice of a style that already stands in the room.</summary>
    public void Celebrate(FurnitureArt art)
    {
        if (art.Picture is not { } piece) return;
        Sequence movement = Begin();
        if (arrival != RoomArt.Arrival.Drops)
        {
            Gleam(piece);
            return;
        }
        Vector2 foot = piece.Node.Position;
        movement.Insert(0, piece.Node.MoveTo(foot + new Vector2(0, HopHeight), HopSeconds, Ease.OutQuad));
        movement.Insert(0, piece.Node.ScaleTo(Stretched, HopSeconds, Ease.OutQuad));
        Land(movement, HopSeconds, piece, foot, isTaken: true);
    }

    /// <summary>A movement that is cut short jumps to its end, so that every new one starts from rest.</summary>
    Sequence Begin()
    {
        _movement?.Kill(complete: true);
        return _movement = new Sequence(place);
    }

    void Land(Sequence movement, float start, Image piece, Vector2 foot, bool isTaken)
    {
        const float squashSeconds = 0.07f;
        float landing = start + FallSeconds;
        movement.Insert(start, piece.Node.MoveTo(foot, FallSeconds, Ease.InQuad));
        movement.Insert(landing, piece.Node.ScaleTo(isTaken ? Squashed : Nudged, squashSeconds, Ease.OutQuad));
        movement.Insert(landing + squashSeconds, piece.Node.ScaleTo(1, 0.36f, Ease.OutBack));
        if (isTaken) movement.CallAt(landing, () => OnLanded(piece));
    }

    void OnLanded(Image piece)
    {
        if (!piece.IsAlive) return;
        Vector2 size = piece.Node.Size;
        Emit("Main/FX/Fx_Furniture_Dust", piece.Node.Position + new Vector2(0, size.Y * 0.1f), new(size.X * 0.85f, size.Y * 0.1f));
        Emit("Main/FX/Fx_Furniture", piece.Node.Position + new Vector2(0, size.Y * 0.55f), size * 0.9f);
        Image flash = LightOn(piece, 0.45f);
        flash.FadeTo(0, 0.45f, Ease.OutQuad).Then(flash.Node.Destroy);
        place.GetAbove<RoomFrame>()?.Thud();
    }

    void Reveal(Sequence movement, Image piece, Node outline)
    {
        piece.FillKind = Direction;
        piece.Fill = 0;
        outline.Alpha = 0;
        movement.Insert(0, Tween.Value(0, 1, RevealSeconds, part => piece.Fill = part, Ease.InOutSine));
        movement.Insert(RevealSeconds, outline.FadeTo(1, FallSeconds));
    }

    /// <summary>Light runs across the picture, with sparkles along its front.</summary>
    void Gleam(Image piece)
    {
        Vector2 size = piece.Node.Size, middle = piece.Node.Position + new Vector2(0, size.Y / 2);
        bool isAcross = arrival == RoomArt.Arrival.Sweeps;
        Vector2 way = isAcross ? new(size.X, 0) : new(0, -size.Y);
        Node front = Emit("Main/FX/Fx_Furniture_Sweep", middle - way / 2, isAcross ? new(80, size.Y * 0.9f) : new(size.X, 40));
        front.MoveTo(middle + way / 2, SweepSeconds, Ease.InOutSine);

        Image light = LightOn(piece, 0.3f);
        light.FillKind = Direction;
        light.Fill = 0;
        Tween.Value(0, 1, SweepSeconds, part => light.Fill = part, Ease.InOutSine, light);
        light.FadeTo(0, SweepSeconds, Ease.InOutSine).After(SweepSeconds / 2).Then(light.Node.Destroy);
    }

    static Image LightOn(Image piece, float strength) => new Node("light", piece.Node).Stretch()
        .Add(new Image { Picture = piece.Picture, Additive = true, Touchable = false, Color = Color.White.WithAlpha(strength) });

    Node Emit(string template, Vector2 position, Vector2 area)
    {
        Node effect = Templates.Make(template, place);
        effect.Position = position;
        foreach (Node part in effect.Children)
        {
            var particles = part.Get<Particles>()!;
            particles.Area = area;
            particles.Burst = (int)(particles.Burst * Math.Clamp(area.X / FullBurstWidth, 0.35f, 1));
        }
        effect.Children[0].Get<Particles>()!.Delay(EffectSeconds, effect.Destroy);
        return effect;
    }
}
