/*
 * Checks the registry that maps message ids to types and parsers, before and after its setup. The
 * registry is static, so a single test walks through both states in order. Ids scans the possible
 * ids, Landmarks pins chosen ids to types, and TravelsAlone tells which messages should be
 * registered at all.
 */
using Proto;

namespace FernWick.Protocol.Tests;

public class RegistryTests
{
    /// <summary>The first and last id of each run of one schema file, and the id that the game would use.</summary>
    static readonly (int Id, Type Type)[] Landmarks =
    [
        (3, typeof(LoginReq)), (4, typeof(LoginRsp)),
        (259, typeof(AdConfReq)), (260, typeof(AdConfRsp)),
        (261, typeof(AdminReq)), (263, typeof(GameAdminReq)),
        (264, typeof(SyncMoneyRsp)), (282, typeof(MallBuyRsp)),
        (283, typeof(ErrorMsg)),
        (284, typeof(MatchReq)), (308, typeof(FriendFightRsp)),
        (309, typeof(FbIdToUidReq)), (316, typeof(SentCoinUidListRsp)),
        (317, typeof(GmReq)), (318, typeof(GmRsp)),
        (319, typeof(GuildCmdReq)), (327, typeof(GuildFindRsp)),
        (330, typeof(BindFacebookReq)), (345, typeof(UserStatusRsp)),
        (346, typeof(MailFreshReq)), (351, typeof(MailCollectRsp)),
        (352, typeof(HeartbeatReq)), (355, typeof(SetAvatarReq)), (366, typeof(CommandRsp)),
        (367, typeof(RankListReq)), (369, typeof(RankUpdateReq)),
        (370, typeof(UnlockTourRsp)), (371, typeof(SyncTourRsp)),
        (372, typeof(PingMsg)),
        (373, typeof(RobotDataReq)),
        (374, typeof(ChangeNameReq)), (375, typeof(ChangeNameRsp)),
        (376, typeof(RobotHitResultReq)), (377, typeof(RoomChatMsg)),
        (378, typeof(BonusOpenReq)), (387, typeof(BonusRankRsp)),
    ];

    /// <summary>
    /// The registry is asked anew at each enumeration, so the same property is empty before the
    /// setup and full after it.
    /// </summary>
    static IEnumerable<int> Ids => Between(0, ushort.MaxValue).Where(ProtoDic.ContainProtoId);

    [Fact] // one test, because nothing empties the registry again
    public void The_registry_is_empty_until_it_is_set_up_and_then_answers_both_ways()
    {
        // This has to come before Setup, and no other test in the same process may call Setup
        // first.
        Assert.Empty(Ids);
        Assert.All(Messages.All, AssertUnregistered);

        ProtoDic.Setup();
        // The second call checks that repeating the setup neither throws nor changes the answers
        // below.
        ProtoDic.Setup();

        // The ids 328 and 329 are a gap. Together the runs give 2 + 69 + 58 = 129 ids.
        Assert.Equal([3, 4, .. Between(259, 327), .. Between(330, 387)], Ids);
        Assert.Throws<KeyNotFoundException>(() => ProtoDic.GetProtoTypeByProtoId(328));
        Assert.All(Landmarks, landmark => Assert.Equal(landmark.Type, ProtoDic.GetProtoTypeByProtoId(landmark.Id)));
        // The way from id to type and back must end at the same id, which also rules out one type
        // under two ids.
        Assert.All(Ids, id => Assert.Equal(id, ProtoDic.GetProtoIdByProtoType(ProtoDic.GetProtoTypeByProtoId(id))));
        Assert.All(Messages.All.Where(TravelsAlone), type => Assert.Same(type.Parser, ProtoDic.GetMessageParser(type.ClrType.TypeHandle)));
        // Parts of other messages and internal messages must stay unknown even after the setup.
        Assert.All(Messages.All.Where(type => !TravelsAlone(type)), AssertUnregistered);
    }

    /// <summary>
    /// Both ends are included: 259 to 327 gives 69 ids.
    /// </summary>
    static IEnumerable<int> Between(int first, int last) => Enumerable.Range(first, last - first + 1);

    /// <summary>Requests, replies and one-way messages between a game and a server.</summary>
    static bool TravelsAlone(MessageDescriptor type) => type.File.Name != "internal.proto" && type.Name[^3..] is "Req" or "Rsp" or "Msg";

    /// <summary>
    /// An unknown type is answered in three ways: false, a null parser, and an exception when its
    /// id is asked for.
    /// </summary>
    static void AssertUnregistered(MessageDescriptor type)
    {
        Assert.False(ProtoDic.ContainProtoType(type.ClrType));
        Assert.Null(ProtoDic.GetMessageParser(type.ClrType.TypeHandle));
        Assert.Throws<KeyNotFoundException>(() => ProtoDic.GetProtoIdByProtoType(type.ClrType));
    }
}
