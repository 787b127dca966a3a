using System.Text.Json;

namespace FernWick.Server;

/// <summary>The stored copies of the players' records, and the briefs that others see of them.</summary>
public sealed partial class GameServer
{
    const int UserIds = 0;
    const int SocialIds = 2;

    ServerReply SaveFile(ServerRequest request, JsonElement body)
    {
        var session = FindSession(request);
        var files = body.Array("files");
        if (files.GetArrayLength() != 1) throw new Refusal(ReplyCode.GeneralError, "One file is saved at a time.");
        var file = files[0];
        if (file.Text("data_id") != FileId) throw new Refusal(ReplyCode.GeneralError, "There is no such file.");
        var data = file.Object("data");
        var versions = RecordRules.ReadVersionMap(file.Object("ver_map"));
        RecordRules.Check(data, session.AccountId, settings.MaxHomeBytes);
        // The same device has logged in from elsewhere since: whoever plays here must merge first.
        if (session.Replaced) return Conflict();

        return store.Together(() =>
        {
            // An unreadable copy is not handed out at the login, so no game could ever catch up with it.
            bool isBehind = store.LoadVersionMap(session.AccountId) is { } stored && RecordRules.HasNewerThan(stored, versions);
            if (isBehind && store.LoadFile(session.AccountId) != null) return Conflict();
            store.SaveFile(session.AccountId, new StoredFile(data.GetRawText(), file.GetProperty("ver_map").GetRawText()), Now);
            return Envelope(ReplyCode.OK, "");
        });
    }

    ServerReply Conflict() => Envelope(ReplyCode.SaveVerionConflict, "The stored copy has changes that this one lacks.");

    ServerReply LoadBriefs(ServerRequest request, JsonElement body)
    {
        FindValidSession(request);
        int idType = body.Number("id_type");
        if (body.Text("file_data_id") != FileId) throw new Refusal(ReplyCode.GeneralError, "There is no such file.");
        List<string> ids = body.Texts("ids"), fields = body.Texts("fields");
        if (ids.Count > MaxBriefs) throw new Refusal(ReplyCode.GeneralError, "Too many players are asked for at once.");
        foreach (string field in fields)
            if (!RecordRules.MayOthersRead(field))
                throw new Refusal(ReplyCode.GeneralError, "A field is asked for that is not public.");

        return Envelope(ReplyCode.OK, "", 200, json =>
        {
            json.WriteStartObject("briefs");
            foreach (string id in ids.Distinct())
            {
                string? accountId = idType switch { UserIds => id, SocialIds => store.AccountOfSocialId(id), _ => null };
                if (accountId == null || store.LoadFile(accountId) is not { } file) continue;
                WriteBrief(json, id, accountId, idType, file, fields);
                if (json.BytesCommitted + json.BytesPending > settings.MaxBriefsBytes)
                    throw new Refusal(ReplyCode.GeneralError, "Too much is asked for at once.", 413);
            }
            json.WriteEndObject();
        });
    }

    static void WriteBrief(Utf8JsonWriter json, string id, string accountId, int idType, StoredFile file, List<string> fields)
    {
        using var record = JsonDocument.Parse(file.Data);
        json.WriteStartObject(id);
        json.WriteStartObject("data");
        foreach (string field in fields.Distinct())
        {
            if (field == "_userId") json.WriteString(field, accountId);
            else if (field == "_facebookId") json.WriteString(field, idType == SocialIds ? id : "");
            else if (RecordRules.Find(record.RootElement, field) is { } value)
            {
                // As stored: escaping it anew could make it six times as long.
                json.WritePropertyName(field);
                json.WriteRawValue(value.GetRawText(), skipInputValidation: true);
            }
        }
        json.WriteEndObject();
        json.WriteEndObject();
    }
}
