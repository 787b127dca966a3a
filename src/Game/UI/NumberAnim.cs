/*
 * Moves a number towards a target and writes it to a label in the form its type asks for. ChangeTo
 * sets the target, then each Tick takes one step and refreshes the label until the target is
 * reached. Reaching it calls the receiver once for that run.
 */
using System.Globalization;

namespace FernWick.Game;

/// <summary>A number that runs to its target, for the texts of progress. Its owner ticks it once a frame.</summary>
public sealed class NumberAnim
{
    public enum IncType { NONE = -1, VALUE, VALUEwithMAX, TIME }

    /// <summary>Whether the number accelerates or runs at a steady pace.</summary>
    public enum IncMode { EXP, NORMAL }

    IncType eType;
    IncMode m_IncMode = IncMode.EXP;
    string strFormat = "";
    float fAge, fInc = 1, m_Speed = 6;
    Action<object?>? m_EventTarget;
    object? m_EventParameter;
    Label? UIText;

    public NumberAnim(IncType type, string format, double min, double max, double current) => Init(type, format, min, max, current);

    public IncType Type => eType;
    public bool InChange { get; private set; }
    public double Current { get; private set; }
    public double Target { get; private set; }
    public double Min { get; private set; }
    public double Max { get; private set; }
    public float Ratio => (float)((Current - Min) / (Max - Min));
    public float TargetRatio => (float)((Target - Min) / (Max - Min));

    public void Init(IncType type, string format, double min, double max, double current)
    {
        eType = type;
        strFormat = format;
        Min = min;
        Max = max;
        Current = current;
        Target = current;
        InChange = false;
    }

    public void AddUIText(Label? text)
    {
        UIText = text;
        Show();
    }

    public void ChangeTo(double target)
    {
        // A run that is under way keeps its pace; only its target moves.
        if (!InChange) (fAge, fInc, InChange) = (0, 1, true);
        Target = Math.Clamp(target, Min, Max);
    }

    /// <summary>
    /// Counts from the target, not from the number shown: +5 twice from 10 leads to 20, even in
    /// mid-run.
    /// </summary>
    public void ChangeDelta(double delta) => ChangeTo(Target + delta);

    public void Tick()
    {
        if (!InChange) return;
        float dt = World.Current.Time.Delta;
        if (m_IncMode == IncMode.EXP)
        {
            // The step itself grows. At speed 6 and 1/60 s a frame, the age goes 0.1, 0.2 and the
            // step 2.1, 3.3, so a number from 0 shows about 2.1, then 5.4.
            fAge += dt * m_Speed;
            fInc += MathF.Exp(fAge);
        }
        else fInc = dt * m_Speed;

        bool up = Target > Current;
        Current += up ? fInc : -fInc;
        // A step past the target also ends the run, and End sets the exact value. A target equal
        // to the current number ends on the next tick.
        if (up ? Target <= Current : Target >= Current) End();
        Show();
    }

    public void End()
    {
        Current = Target;
        InChange = false;
        // InChange is already false here, so the receiver may start a new run. The label is
        // refreshed only afterwards, by Tick.
        m_EventTarget?.Invoke(m_EventParameter);
    }

    public void SetReceiver(Action<object?>? callback, object? parameter) => (m_EventTarget, m_EventParameter) = (callback, parameter);
    public void SetSpeed(float speed) => m_Speed = speed;
    public void SetIncMode(IncMode mode) => m_IncMode = mode;
    public void TypeSet(IncType type) => eType = type;
    public void MaxSet(double max) => Max = max;

    void Show()
    {
        if (UIText is not null) UIText.Text = ToString();
    }

    public override string ToString() => eType switch
    {
        IncType.VALUE => Write(Current),
        IncType.VALUEwithMAX => $"{Write(Current)} / {Write(Max)}",
        IncType.TIME => WriteTime((long)Current),
        _ => "",
    };

    /// <summary>
    /// A format such as "#" turns zero into an empty text.
    /// </summary>
    string Write(double number) => number.ToString(strFormat, CultureInfo.CurrentCulture) is { Length: > 0 } text ? text : "0";

    /// <summary>
    /// Shows the two largest units and cuts off the rest: 3725 seconds become "1H 2M".
    /// </summary>
    static string WriteTime(long seconds) => TimeSpan.FromSeconds(seconds) switch
    {
        { Days: > 0 } time => $"{time.Days}D {time.Hours}H",
        { Hours: > 0 } time => $"{time.Hours}H {time.Minutes}M",
        { Minutes: > 0 } time => $"{time.Minutes}M {time.Seconds}S",
        _ => $"{seconds}S",
    };
}
