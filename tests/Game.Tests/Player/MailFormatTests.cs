/*
 * Checks that mails survive incomplete JSON and that a sender's name survives being written as
 * text and parsed again.
 */
using System.Text.Json.Nodes;
using QJson;

namespace FernWick.Game.Tests;

public class MailFormatTests
{
    [Fact]
    public void A_mail_always_has_a_sender_and_attachments()
    {
        var mail = new Mail();
        mail.ReadJson(JsonNode.Parse("""{"_id":"7","content":{"type":"system"},"created_time":12}"""));
        Assert.Equal("""{"id":"","name":"","img":""}""", mail.content.WriteJson()["from"]!.ToJsonString());
        Assert.Equal("""{"extra":{}}""", mail.content.WriteJson()["data"]!.ToJsonString());
        // An array where an object belongs must still leave content, data and an empty reward
        // list, so that readers need no null checks.
        mail.ReadJson(JsonNode.Parse("[]"));
        Assert.Empty(mail.content.data!.rewards);
    }

    [Theory]
    [InlineData("Ann \"the Owl\"")]
    [InlineData(@"A\B \\ C\n")]
    [InlineData("zwölf\nЁж")]
    public void A_senders_name_comes_back_as_it_was(string name)
    {
        var sender = new MailFromData { name = name };
        var read = new MailFromData();
        read.ReadJson(JsonNode.Parse(sender.WriteJson().ToJsonString()));
        Assert.Equal(name, read.name);
    }
}
