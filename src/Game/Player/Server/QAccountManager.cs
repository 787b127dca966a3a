using System.Text.Json.Nodes;
using GameEvents;
using static FernWick.Game.QUserVersionMap;

namespace FernWick.Game;

/// <summary>Keeps the copy of the record that the server has sent, and settles whether it or the local one goes on.</summary>
public sealed class QAccountManager : Singleton<QAccountManager>
{
    public QUserData userDataServer { get; private set; } = null!;

    /// <summary>How the last comparison ended.</summary>
    public RecordMergeResult lastTimeMergeResult { get; private set; }

    /// <summary>The player is looking at both records.</summary>
    public bool IsDataChoosing { get; set; }

    /// <summary>True while the player is asked to confirm the choice.</summary>
    public bool IsDataConfirming { get; set; }

    /// <summary>A question stands that the player must answer before the record goes on.</summary>
    public bool IsPlayerAsked { get; set; }

    public bool IsDataUnstable => IsDataChoosing || IsDataConfirming || IsPlayerAsked;

    // From the last reply to a login
    public int LastTimeLoginABTestGroupId { get; set; } = -1;
    public bool LastTimeLoginABTestOverride { get; set; }

    /// <summary>Nothing is compared yet: the home is entered anew from the local record, with nothing hidden or locked.</summary>
    public void BeginLogin() => lastTimeMergeResult = RecordMergeResult.None;

    /// <summary>Builds the server's copy; a new player's when the server has none. False when it can't be read.</summary>
    public bool ParseServerFile(JsonObject? jsonFile)
    {
        userDataServer = new QUserData(Player.Host);
        userDataServer.Begin();
        if (jsonFile?["data"] is not JsonObject data) return true;
        try
        {
            RecordCheck.Require(data);
            userDataServer.Load(data);
            if (!jsonFile.TryGetPropertyValue("ver_map", out var versions)) throw new FormatException("It has no version map.");
            userDataServer.versionMap.FromJson(versions as JsonObject);
            return true;
        }
        catch (Exception e)
        {
            Log.Error($"LoginProcedure >> Load remote data got error! will use local data: {e.Message}");
            return OutrankDamagedCopy(jsonFile["ver_map"] as JsonObject);
        }
    }

    /// <summary>
    /// Lets the local record replace a damaged copy in the game's own server, which nobody else would ever mend. An outside
    /// server's copy stays: a newer version of the game may have written it.
    /// </summary>
    bool OutrankDamagedCopy(JsonObject? versions)
    {
        if (!InnerServer.Serves(QGameConfig.MainServer ?? "")) return false;
        userDataServer.versionMap.FromJson(versions);
        Player.versionMap.ResolveConflict(userDataServer.versionMap);
        return true;
    }

    public void DiffLocalRemoteData()
    {
        Log.Info($"LoginProcedure >> DiffLocalRemoteData >> uid: {QGameNetwork.Instance.uid.Length}");
        lastTimeMergeResult = Player.versionMap.GetMergeResult(userDataServer.versionMap);
        Send(DebugSetValue.Create("user",
            $"useRemote: {lastTimeMergeResult} l:{Player.processId}/{Player.syncId} r:{userDataServer.processId}/{userDataServer.syncId}"));
        Player.SetUserId(QGameNetwork.Instance.uid);
        if (Player.GetUserName().Length == 0) Player.SetUserName(QUserDataUtils.GetRandomName());
        DealMergeCheckResult(lastTimeMergeResult);
    }

    public void DealMergeCheckResult(RecordMergeResult result)
    {
        if (result == RecordMergeResult.Conflict)
        {
            Send(UserProfilesMergeConflict.Create(Player, userDataServer));
            return;
        }
        Log.Info($"LoginProcedure >> User Record: {result}");
        Settle(result, isConflict: false);
    }

    public void ProcessUserChoice(RecordMergeResult userChoice)
    {
        Log.Info($"LoginProcedure >> ProcessUserChoice, userChoice: {userChoice}");
        Settle(userChoice, isConflict: true);
    }

    void Settle(RecordMergeResult choice, bool isConflict)
    {
        Send(UserLoadRemote.Create(choice, isConflict));
        Send(UserProfileChosen.Create());
    }
}
