namespace FernWick.Game;

/// <summary>The settings that <see cref="TweenPostion"/> and <see cref="TweenRotation"/> share.</summary>
public static class UITween
{
    public enum ExeType { Once, Loop, PinpPong }

    public enum CoordinateType { Local, World }

    /// <summary>Times are in seconds.</summary>
    public sealed class TweenerClass
    {
        public ExeType AnimType;
        public CoordinateType AnimCoordType;
        public float DurationTime, DelayTime;
    }
}
