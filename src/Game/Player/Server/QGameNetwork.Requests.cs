using System.Text.Json.Nodes;
using KeshSDK;
using QJson;

namespace FernWick.Game;

/// <summary>What the game asks of the servers besides the login: to keep the record, tell of friends, pass on pictures and mail.</summary>
public sealed partial class QGameNetwork
{
    const string Unauthorized = "401";
    const int BiTimeOut = 10;

    // ---- the player's record

    /// <summary>Sends the record to the server. The answer is true only when the server has stored it.</summary>
    public void Save(JsonObject data, JsonObject versionMap, Action<bool, string> callback)
    {
        if (loginState != LoginState.Ok)
        {
            callback(false, "bad login state");
            return;
        }
        var file = new JsonObject { ["data_id"] = DataID, ["data"] = data, ["ver_map"] = versionMap };
        SendToMainServer("/v2/file/save_file", new JsonObject { ["files"] = new JsonArray(file) }, (isOk, text) =>
        {
            Log.Info($"save err:{isOk}, msg:{text.Length}");
            bool isStored = IsOk(isOk, text);
            if (isStored) _isSessionRenewed = false;
            callback(isStored, text);
            if (CodeOf(Parse(text)) == ServerErrCode.SaveVerionConflict) ProcessSaveConflict();
            else if (!isOk && text.StartsWith(Unauthorized, StringComparison.Ordinal)) RenewSession();
        });
    }

    /// <summary>The player has gone on elsewhere: ends a running level, goes home and says so, unless that is under way already.</summary>
    void ProcessSaveConflict()
    {
        Log.Info("LoginProcedure >> Save Response, need process conflict");
        Send(GameEvents.IsProcessingConflict.Create(isProcessing =>
        {
            if (isProcessing)
            {
                Log.Info("LoginProcedure >> Save Response, is processing conflict, ignore action");
                return;
            }
            Send(GameEvents.IsInGame.Create(isInGame =>
            {
                if (isInGame)
                {
                    Send<GameEvents.EraseEndGame>();
                    Send(GameEvents.GameToHome.Create(false, false, null, null));
                }
                Send(GameEvents.ShowUserConflict.Create());
            }));
        }));
    }

    // ---- other players

    /// <summary>Asks for fields of other players' records, such as "_level" or "_ownedHouses.newestRoomId".</summary>
    public void GetUserBriefs(IdType type, List<string> ids, List<string> fields, Action<bool, Dictionary<string, UserBrief>?>? callback)
    {
        var body = new JsonObject { ["id_type"] = (int)type, ["file_data_id"] = DataID, ["ids"] = Texts(ids), ["fields"] = Texts(fields) };
        SendToMainServer("/v2/file/batch_load_user_files", body, (isOk, text) =>
        {
            if (!isOk || Parse(text)["briefs"] is not JsonObject briefs)
            {
                callback?.Invoke(false, null);
                return;
            }
            callback?.Invoke(true, briefs.ToDictionary(brief => brief.Key,
                brief => new UserBrief { Uid = brief.Key, Data = (brief.Value as JsonObject)?["data"] as JsonObject }));
        });
    }

    // ---- shared pictures

    /// <summary>A check that fails counts as "exists": then nothing is uploaded.</summary>
    public void IsPictureExist(string picName, Action<bool> callback)
    {
        if (QGameConfig.ShareServer.Length == 0)
        {
            callback(true);
            return;
        }
        string url = $"{QGameConfig.ShareServer}/exists/verandel?name={Uri.EscapeDataString(picName)}";
        QHttpManager.Get(url, "", (isOk, text) => callback(!isOk || text == "1"));
    }

    /// <summary>Calls back only when the picture is stored.</summary>
    public void UploadPicture(byte[] picData, string picName, Action? callback)
    {
        if (QGameConfig.ShareServer.Length == 0) return;
        QHttpManager.Upload($"{QGameConfig.ShareServer}/upload/verandel", picName, picData, (isOk, _) =>
        {
            if (isOk) callback?.Invoke();
        });
    }

    // ---- mail

    /// <summary>Fetches the mails that wait; the list is null when there are none.</summary>
    public void LoadMail(Action<bool, List<Mail>?> callback) => SendToMainServer("/v2/mail/get_new_mail", null, (isOk, text) =>
    {
        if (!IsOk(isOk, text))
        {
            callback(false, null);
            return;
        }
        var mails = (Parse(text)["mails"] as JsonArray ?? []).Select(json =>
        {
            var mail = new Mail();
            mail.ReadJson(json);
            return mail;
        }).ToList();
        callback(true, mails.Count > 0 ? mails : null);
    });

    public void ReadMail(List<string> mails, Action<bool>? callback) =>
        SendToMainServer("/v2/mail/read_mail", new JsonObject { ["mail_ids"] = Texts(mails) },
            (isOk, text) => callback?.Invoke(IsOk(isOk, text)));

    public void SendMail(MailContent mail, string to, int expired_seconds) => SendMails(mail, [to], expired_seconds);

    public void SendMails(MailContent mail, List<string> toIds, int expired_seconds)
    {
        var body = new JsonObject { ["mail"] = mail.WriteJson(), ["to"] = Texts(toIds) };
        if (expired_seconds > 0) body["expired_seconds"] = expired_seconds;
        SendToMainServer("/v2/mail/send_new_mail", body, null);
    }

    // ---- analytics

    public void SendInHouseBi(JsonObject biInfo, Action<bool, string>? onResult)
    {
        if (QGameConfig.BIServer.Length == 0) onResult?.Invoke(false, "");
        else MakeHTTPRequest(QGameConfig.BIServer, Write(biInfo), needToken: true, onResult, BiTimeOut);
    }
}
