using static FernWick.Protocol.Tests.Messages;
using RoundStart = Msg.HitActionMsg.Types.RoundStart;

namespace FernWick.Protocol.Tests;

/// <summary>Bytes and merges that were worked out by hand.</summary>
public class WireFormatTests
{
    /// <summary>A message, its encoding, and other bytes that decode to the same message.</summary>
    public static TheoryData<IMessage, string, string?> Encodings => new()
    {
        { new AdConfRsp { Code = ErrorCode.ErrFail, Banner = { new AdItem { Partner = "a" } } }, "08 02 12 03 0A 01 61", null },
        { new RankInfo { Uid = "abc", Rank = 1, Trophy = 2 }, "0A 03 61 62 63 18 01 20 02", null },
        { new Wind { X = 1, Z = -2.5f }, "0D 00 00 80 3F 15 00 00 20 C0", null },
        { new AdItem { ReferenceEcpm = 1.5 }, "19 00 00 00 00 00 00 F8 3F", null },
        {
            new LoginReq { Clientid = "c1", Facebook = new() { FacebookId = "f" }, Uid = "u1", FirstBindFb = true, Version = 7 },
            "0A 02 63 31 12 03 0A 01 66 1A 02 75 31 20 01 28 07", null
        },

        // Numbers are written packed, and read packed or plain.
        { new GmReq { TargetServerTypes = { 1, 300 } }, "22 03 01 AC 02", "20 01 20 AC 02" },

        // Empty is not absent, but -0 is.
        { new ChestOpenRsp { TabId = 1, Droplist = new() }, "20 01 2A 00", null },
        { new Wind { X = -0f, Z = -0f }, "", "0D 00 00 00 80" },

        // Long values and long tags
        { new RankUpdateReq { Trophy = -1 }, "08 FF FF FF FF FF FF FF FF FF 01", null },
        { new UserData { Coin = 1L << 32 }, "18 80 80 80 80 10", null },
        { new UserData { ChangeNameNum = 1 }, "88 02 01", null },
        { new UserData { FacebookName = "ab" }, "82 02 02 61 62", null },

        // Another wire type, or another number, is skipped.
        { new RankUpdateReq(), "", "0A 01 05" },
        { new RoundStart { BallId = 7 }, "28 07", null },
        { new RoundStart(), "", "08 07" },

        // Records of a single field merge, those of a list don't.
        { new SyncClubRsp { Club = new() { Id = 1, Level = 5 } }, "12 04 08 01 10 05", "12 04 08 01 10 02 12 02 10 05" },
        { new FightInfoRsp { Hitter = new() { State = 5, Left = 3 } }, "12 04 10 05 28 03", "12 02 10 05 12 02 28 03" },
        { new SyncServerInfosMsg { Infos = { new ServerInfo(), new ServerInfo() } }, "0A 00 0A 00", null },
    };

    [Theory]
    [MemberData(nameof(Encodings), DisableDiscoveryEnumeration = true)]
    public void A_message_is_written_and_read_as(IMessage message, string hex, string? otherHex)
    {
        Assert.Equal(hex, Hex(message));
        foreach (string input in new[] { hex, otherHex }.OfType<string>())
        {
            var read = message.Descriptor.Parser.ParseFrom(Bytes(input));
            Assert.Equal(message, read);
            Assert.Equal(message.GetHashCode(), read.GetHashCode());
            Assert.Equal(hex, Hex(read));
        }
    }

    [Fact]
    public void A_merge_creates_what_is_absent_and_appends_to_lists()
    {
        var record = new UserData { CurrentClubs = { 1 } };
        record.MergeFrom(new UserData { VipInfo = new() { Level = 3 }, CurrentClubs = { 2 } });
        Assert.Equal(new UserData { VipInfo = new() { Level = 3 }, CurrentClubs = { 1, 2 } }, record);

        var statuses = new UserStatusRsp { UserStatus = { new UserStatus { Uid = "a" } } };
        statuses.MergeFrom(statuses.Clone());
        Assert.Equal(["a", "a"], statuses.UserStatus.Select(status => status.Uid));
    }

    [Fact]
    public void A_merged_default_overwrites_nothing()
    {
        var room = Room(EnterRoomRsp.Types.Mode.Reconnect, "a");
        room.MergeFrom(Room(EnterRoomRsp.Types.Mode.Create, "b"));
        Assert.Equal(EnterRoomRsp.Types.Mode.Reconnect, room.Mode);
        Assert.Equal(["a", "b"], room.Users.Select(user => user.Uid));

        static EnterRoomRsp Room(EnterRoomRsp.Types.Mode mode, string uid) =>
            new() { Mode = mode, Users = { new EnterRoomRsp.Types.UserInfo { Uid = uid } } };
    }

    [Fact]
    public void A_hash_begins_at_one_and_takes_both_halves_of_a_long_number()
    {
        Assert.Equal(1, new Wind { X = -0f, Z = -0f }.GetHashCode());
        Assert.Equal(1 ^ 4 ^ 2, new PingMsg { Timestamp = (4L << 32) + 2 }.GetHashCode());
    }
}
