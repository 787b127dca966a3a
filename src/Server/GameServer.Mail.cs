using System.Text.Json;

namespace FernWick.Server;

/// <summary>The players' mailboxes.</summary>
public sealed partial class GameServer
{
    ServerReply LoadMails(ServerRequest request)
    {
        string accountId = FindValidSession(request).AccountId;
        var mails = store.Together(() =>
        {
            KeepPromises(accountId);
            return LoadLetters(accountId).Concat(store.LoadMails(accountId, Now)).ToList();
        });
        return Envelope(ReplyCode.OK, "", 200, json =>
        {
            json.WriteStartArray("mails");
            foreach (var mail in mails)
            {
                json.WriteStartObject();
                json.WriteString("_id", mail.Id);
                json.WritePropertyName("content");
                json.WriteRawValue(mail.Content);
                json.WriteString("to", accountId);
                json.WriteNumber("created_time", mail.CreatedTime);
                json.WriteEndObject();
            }
            json.WriteEndArray();
        });
    }

    ServerReply RemoveMails(ServerRequest request, JsonElement body)
    {
        string accountId = FindValidSession(request).AccountId;
        var ids = body.Texts("mail_ids").ToHashSet();
        return store.Together(() =>
        {
            // Not one statement for each id: a body has room for half a million.
            foreach (StoredMail mail in store.LoadMails(accountId, Now).Where(mail => ids.Contains(mail.Id)))
                store.RemoveMail(mail.Id, accountId);
            return Envelope(ReplyCode.OK, "");
        });
    }

    ServerReply SendMail(ServerRequest request, JsonElement body)
    {
        string sender = FindValidSession(request).AccountId;
        string content = EnergyGift.Check(body.Object("mail"), sender);
        var recipients = body.Texts("to");
        if (recipients.Count is 0 or > MaxBriefs)
            throw new Refusal(ReplyCode.GeneralError, "A mail goes to at least one player and at most 200.");
        int seconds = body.TryGetProperty("expired_seconds", out _) ? body.Number("expired_seconds") : 0;
        if (seconds < 0) throw new Refusal(ReplyCode.GeneralError, "A mail can't have expired before it is sent.");

        return store.Together(() =>
        {
            KeepPromises(sender); // sends yesterday's scheduled gifts, so that today's can be scheduled
            foreach (string recipient in recipients.Distinct())
            {
                if (FindResident(recipient) is { } resident) PromiseGift(resident, recipient, sender);
                else if (TakesGift(recipient, sender)) store.AddMail(NewId(), recipient, content, Now, seconds);
            }
            return Envelope(ReplyCode.OK, "");
        });
    }

    /// <summary>One gift of each sender waits at a time, so that nobody can fill another player's mailbox.</summary>
    bool TakesGift(string recipient, string sender)
    {
        if (recipient == sender || !store.AccountExists(recipient)) return false;
        store.RemoveExpiredMails(recipient, Now);
        return !store.HasMailFrom(recipient, sender) && store.CountMails(recipient) < settings.MaxMailsPerPlayer;
    }
}
