namespace FernWick.Tools;

/// <summary>
/// An aid for laying out scenes: a circle or a ring round its object, in the object's X–Z plane. It draws through whatever tool
/// asks for it; the game has none.
/// </summary>
public sealed class HeGizmosCircle : Component
{
    /// <summary>Draws a line between two points of the world.</summary>
    public delegate void DrawLine(Vector3 from, Vector3 to, Color color);

    const float LeastTheta = 0.0001f;

    static readonly Color SelectedColor = new(255, 0, 0);

    /// <summary>
    /// 0 is one circle of <see cref="m_Radius"/>; anything else the ring between <see cref="m_inR"/> and <see cref="m_outR"/>.
    /// </summary>
    public int type;
    public float m_Radius = 1, m_inR, m_outR;

    /// <summary>Radians from one corner to the next.</summary>
    public float m_Theta = 0.1f;
    public Color m_Color = new(0, 255, 0);

    public void Draw(DrawLine line, bool isSelected)
    {
        m_Theta = MathF.Max(m_Theta, LeastTheta);
        Color color = isSelected ? SelectedColor : m_Color;
        foreach (float radius in type == 0 ? [m_Radius] : (float[])[m_inR, m_outR]) DrawCicle(radius, line, color);
    }

    void DrawCicle(float r, DrawLine line, Color color)
    {
        Vector3 first = Corner(0), last = first;
        for (float angle = m_Theta; angle < MathF.Tau; angle += m_Theta)
        {
            Vector3 next = Corner(angle);
            line(last, next, color);
            last = next;
        }
        line(first, last, color);

        Vector3 Corner(float angle) => new(Node.ToWorldPoint(new(r * MathF.Cos(angle), 0)), r * MathF.Sin(angle));
    }
}
