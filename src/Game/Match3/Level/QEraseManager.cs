namespace QMatch3;

/// <summary>Where the rest of the game finds the level that is being played.</summary>
public sealed class QEraseManager : Singleton<QEraseManager>
{
    const string BoardTemplate = "Dialogs/Game_Map_Board";

    /// <summary>Null while no level runs.</summary>
    public QEraseMapController? eraseController { get; internal set; }

    /// <summary>A level of the weekly challenge runs.</summary>
    public bool isInChallengeM3 { get; internal set; }

    public static QEraseMapBoard? LoadMapBoard() => LoadMapBoard<QEraseMapBoard>();

    /// <summary>Makes a board with that component as its controller. The level editor has a controller of its own.</summary>
    public static T? LoadMapBoard<T>() where T : Component, new()
    {
        if (Templates.Exists(BoardTemplate)) return Templates.Make(BoardTemplate).Add<T>();
        Log.Error("Load map Game_Map_Board failed!");
        return null;
    }
}
