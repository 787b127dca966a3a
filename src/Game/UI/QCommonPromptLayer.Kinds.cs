namespace FernWick.Game;

public partial class QCommonPromptLayer : QComponentBase
{
    public enum ScreenFadeType { WHITE_FADE, CURTAIN_FADE, M3_BG, COUNT }

    /// <summary>A prompt that waits for its turn.</summary>
    public sealed class PromptUnit(string text, PromptUnit.Callback? callback)
    {
        /// <summary>Receives the text of the prompt that is over.</summary>
        public delegate void Callback(string text);

        public readonly string text = text;
        public readonly Callback? callback = callback;
    }
}
