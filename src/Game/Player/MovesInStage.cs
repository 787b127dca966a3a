namespace FernWick.Game;

/// <summary>
/// Notes the moves of a running stage of the weekly challenge in the preferences, so that they are charged even if the program ends.
/// The record is another file, and a stop can come between the two. So a note carries the number of stages that the record had settled
/// when its stage began, and is void once the record has settled one more.
/// </summary>
public sealed class MovesInStage(QUserData player)
{
    const string StageSuffix = "-stage";

    readonly string _key = KeyOf(player);
    readonly int _stage = player.challengeData.stagesSettled;

    static Preferences Notes => World.Current.Get<Preferences>();

    public void Note(int movesUsed)
    {
        if (_stage != player.challengeData.stagesSettled) return;
        Notes.Set(_key, movesUsed);
        Notes.Set(_key + StageSuffix, _stage);
    }

    /// <summary>The moves of a stage that was neither finished nor left.</summary>
    public static int Unsettled(QUserData player)
    {
        int settled = player.challengeData.stagesSettled;
        return Notes.GetInt(KeyOf(player) + StageSuffix, settled) == settled ? Notes.GetInt(KeyOf(player)) : 0;
    }

    /// <summary>The stage's moves have been charged, or paid for with gems. The note goes once the record is written.</summary>
    public static void Settle(QUserData player)
    {
        string key = KeyOf(player);
        using var together = player.ChangeTogether();
        player.challengeData.SettleStage();
        player.ChangeGroupEndedEvent += Forget;

        void Forget()
        {
            player.ChangeGroupEndedEvent -= Forget;
            Notes.Delete(key);
            Notes.Delete(key + StageSuffix);
        }
    }

    static string KeyOf(QUserData player) => player.GetUserId() + player.challengeData.id;
}
