namespace FernWick.Engine;

/// <summary>
/// A particle emitter: sparks, petals, smoke. All of it is data, so that a template can hold a whole effect as nested emitters. A setting
/// of two numbers is a range from which each particle draws at random.
/// </summary>
public sealed class Particles : Graphic
{
    const int Most = 1000;

    struct Particle
    {
        public Vector2 Place, Speed;
        public float Age, Life, Size, Turn, Spin;
    }

    Particle[] _particles = new Particle[16];
    int _count;
    float _time, _due;
    bool _hasBurst;

    public Picture? Picture { get; set; }

    /// <summary>Particles emitted per second; <see cref="Burst"/> more come at the start.</summary>
    public float Rate { get; set; }
    public int Burst { get; set; }

    /// <summary>Seconds before the first particle; <see cref="Duration"/> is how long the emitter runs then.</summary>
    public float StartDelay { get; set; }
    public float Duration { get; set; } = 1;
    public bool Loop { get; set; }

    /// <summary>False: no new particles are emitted.</summary>
    public bool Emits { get; set; } = true;

    /// <summary>Plays by itself whenever its node becomes active.</summary>
    public bool PlaysAtOnce { get; set; } = true;

    /// <summary>Seconds that each particle lives.</summary>
    public Vector2 Life { get; set; } = Vector2.One;

    /// <summary>Units per second.</summary>
    public Vector2 Speed { get; set; } = new(100);

    /// <summary>Degrees; 0 is to the right, 90 up. The spread lies round it: 360 is all round.</summary>
    public float Direction { get; set; } = 90;
    public float Spread { get; set; } = 360;

    /// <summary>Downward acceleration in units per second squared; <see cref="Drag"/> is the share of speed lost per second.</summary>
    public float Gravity { get; set; }
    public float Drag { get; set; }

    /// <summary>Where particles are born: in a rectangle, or on the edge of a circle from which they fly outward.</summary>
    public Vector2 Area { get; set; }
    public float Radius { get; set; }

    /// <summary>A particle's width at birth, in units. The factors of <see cref="Growth"/> scale it over its lifetime.</summary>
    public Vector2 Size { get; set; } = new(32);
    public List<float> Growth { get; set; } = [1];

    /// <summary>The colours that a particle passes through over its lifetime.</summary>
    public List<Color> Colors { get; set; } = [Color.White, Color.Clear];

    /// <summary>Rotation at birth in degrees; <see cref="Spin"/> is in degrees per second.</summary>
    public Vector2 Turn { get; set; }
    public Vector2 Spin { get; set; }

    /// <summary>Particles are rotated to their direction of flight.</summary>
    public bool LooksAhead { get; set; }

    /// <summary>Particles are simulated in world space: they don't move with the node.</summary>
    public bool StaysBehind { get; set; }
    public bool Additive { get; set; }

    public bool IsPlaying { get; private set; }
    public int Count => _count;

    /// <summary>Seconds until the last particle is gone; -1 when the emitter never ends.</summary>
    public float Length => Loop ? -1 : StartDelay + (Rate > 0 ? MathF.Max(Duration, Life.Y) : Life.Y);

    /// <summary>Restarts, or resumes after a pause, together with all emitters below.</summary>
    public void Play()
    {
        if (_time >= StartDelay + Duration) _time = 0;
        if (_time == 0) (_due, _hasBurst) = (0, false);
        IsPlaying = true;
        ForThoseBelow(static p => p.Play());
    }

    public void Pause()
    {
        IsPlaying = false;
        ForThoseBelow(static p => p.Pause());
    }

    /// <summary>Stops emitting; living particles fly on.</summary>
    public void Stop()
    {
        _time = StartDelay + Duration;
        ForThoseBelow(static p => p.Stop());
    }

    /// <summary>Removes all particles at once. The next <see cref="Play"/> restarts the emitter.</summary>
    public void Clear()
    {
        (_count, _time, IsPlaying) = (0, 0, false);
        ForThoseBelow(static p => p.Clear());
    }

    public void Restart()
    {
        Clear();
        Play();
    }

    void ForThoseBelow(Action<Particles> action)
    {
        foreach (Node child in Node.Children) ForAll(child, action);
    }

    /// <summary>Acts on the topmost emitters of a subtree; each of them passes the call on to the emitters below it.</summary>
    static void ForAll(Node node, Action<Particles> action)
    {
        if (node.Get<Particles>() is { } particles) action(particles);
        else foreach (Node child in node.Children) ForAll(child, action);
    }

    protected internal override void OnEnabled()
    {
        (_count, _time) = (0, 0);
        IsPlaying = false;
        if (!PlaysAtOnce) return;
        (_due, _hasBurst, IsPlaying) = (0, false, true);
    }

    public override void Update(float dt)
    {
        if (!IsPlaying) return;
        Move(dt);
        float end = StartDelay + Duration;
        if (_time >= end && !Loop)
        {
            if (_count == 0) IsPlaying = false;
            return;
        }
        _time += dt;
        if (_time < StartDelay || !Emits) return;
        if (!_hasBurst)
        {
            _hasBurst = true;
            for (int i = 0; i < Burst; i++) Emit((i + Random.Shared.NextSingle()) / Burst);
        }
        for (_due += Rate * dt; _due >= 1; _due--) Emit(Random.Shared.NextSingle());
        if (Loop && _time >= end) (_time, _hasBurst) = (StartDelay, false);
    }

    void Move(float dt)
    {
        float kept = MathF.Max(0, 1 - Drag * dt);
        for (int i = 0; i < _count; i++)
        {
            ref Particle particle = ref _particles[i];
            particle.Age += dt;
            if (particle.Age >= particle.Life)
            {
                particle = _particles[--_count];
                i--;
                continue;
            }
            particle.Speed = new(particle.Speed.X * kept, particle.Speed.Y * kept - Gravity * dt);
            particle.Place += particle.Speed * dt;
            particle.Turn += particle.Spin * dt;
        }
    }

    /// <param name="part">Where in the spread it flies, from 0 to 1: those of a burst share it evenly.</param>
    void Emit(float part)
    {
        if (_count == Most) return;
        if (_count == _particles.Length) Array.Resize(ref _particles, _count * 2);
        float angle = (Direction + (part - 0.5f) * Spread) * (MathF.PI / 180);
        (float sin, float cos) = MathF.SinCos(angle);
        var heading = new Vector2(cos, sin);
        Vector2 place = heading * Radius + new Vector2(Random.Shared.NextSingle() - 0.5f, Random.Shared.NextSingle() - 0.5f) * Area;
        Vector2 speed = heading * Pick(Speed);
        if (StaysBehind)
        {
            place = Node.ToWorldPoint(place);
            speed = Vector2.TransformNormal(speed, Node.ToWorld);
        }
        _particles[_count++] = new Particle
        {
            Place = place,
            Speed = speed,
            Life = MathF.Max(Pick(Life), 0.01f),
            Size = Pick(Size),
            Turn = Pick(Turn),
            Spin = Pick(Spin)
        };
    }

    static float Pick(Vector2 range) => range.X + (range.Y - range.X) * Random.Shared.NextSingle();

    protected internal override Picture? ShownPicture => Picture;

    protected internal override void Draw(IDrawList list)
    {
        if (_count == 0) return;
        list.Additive = Additive || Picture is { Additive: true };
        Matrix3x2 toOwn = Matrix3x2.Identity;
        if (StaysBehind && !Matrix3x2.Invert(Node.ToWorld, out toOwn)) return;
        Vector2 source = Picture is null ? Vector2.Zero : new(Picture.Width, Picture.Height);
        float slim = Picture is null ? 1 : source.Y / source.X;
        for (int i = 0; i < _count; i++)
        {
            ref Particle particle = ref _particles[i];
            float done = particle.Age / particle.Life;
            Color color = ColorAt(done) * Color;
            float half = particle.Size * GrowthAt(done) / 2;
            if (color.A == 0 || half <= 0) continue;
            float turn = LooksAhead ? MathF.Atan2(particle.Speed.Y, particle.Speed.X) : particle.Turn * (MathF.PI / 180);
            (float sin, float cos) = MathF.SinCos(turn);
            Vector2 along = new Vector2(cos, sin) * half, up = new Vector2(-sin, cos) * half * slim;
            list.Quad(Picture,
                new(Vector2.Transform(particle.Place - along + up, toOwn), Vector2.Zero, color),
                new(Vector2.Transform(particle.Place + along + up, toOwn), source with { Y = 0 }, color),
                new(Vector2.Transform(particle.Place + along - up, toOwn), source, color),
                new(Vector2.Transform(particle.Place - along - up, toOwn), source with { X = 0 }, color));
        }
    }

    Color ColorAt(float done)
    {
        if (Colors.Count < 2) return Colors.Count == 0 ? Color.White : Colors[0];
        float place = done * (Colors.Count - 1);
        int before = Math.Min((int)place, Colors.Count - 2);
        return Color.Lerp(Colors[before], Colors[before + 1], place - before);
    }

    float GrowthAt(float done)
    {
        if (Growth.Count < 2) return Growth.Count == 0 ? 1 : Growth[0];
        float place = done * (Growth.Count - 1);
        int before = Math.Min((int)place, Growth.Count - 2);
        return Growth[before] + (Growth[before + 1] - Growth[before]) * (place - before);
    }

    /// <summary>Particles take no clicks.</summary>
    public override bool Hits(Vector2 point) => false;
}
