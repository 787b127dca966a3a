namespace FernWick.Game;

public partial class QAudioLogic : QLogicBase
{
    /// <summary>Who holds the music back.</summary>
    public enum WhereSwitchMusic
    {
        game,
        ad,
        /// <summary>The celebration of a completed room.</summary>
        room_finish,
    }
}
