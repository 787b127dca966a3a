/*
 * Keeps three lookup tables over the same set of Protobuf classes: id to class, class to id, and
 * class to parser. Setup fills them through register, and the public methods only read them. To
 * decode, a caller goes from the id to the class and from its type handle to the parser; to
 * encode, it goes from the class to the id. Until Setup has run, the Contain methods return false,
 * GetMessageParser returns null and the other two getters throw.
 */
using Google.Protobuf;
using Msg;

namespace Proto;

/// <summary>
/// Ties message classes to the 16-bit ids that they are framed with. It is empty until <see cref="Setup"/>, which the game
/// doesn't call: its own server speaks JSON. For the main thread only.
/// </summary>
public static class ProtoDic
{
    /// <summary>
    /// Keyed by the handle of the exact message class, so the handle of an interface or base type
    /// finds nothing. The values have the non-generic parser type, which lets parsers of different
    /// classes share one table; what they parse comes back as IMessage and needs a cast.
    /// </summary>
    static readonly Dictionary<RuntimeTypeHandle, MessageParser> _parsers = [];
    /// <summary>
    /// The reverse of _protoid2type. The two agree only as long as each id and each class is
    /// registered once.
    /// </summary>
    static readonly Dictionary<Type, int> _type2protoid = [];
    static readonly Dictionary<int, Type> _protoid2type = [];
    /// <summary>
    /// Set by the first Setup and never cleared, so the tables can't be refilled or emptied while
    /// the program runs.
    /// </summary>
    static bool _init;

    /// <summary>
    /// Ask this before GetProtoTypeByProtoId when the id comes from outside, since that getter
    /// throws for an id without a class.
    /// </summary>
    public static bool ContainProtoId(int id) => _protoid2type.ContainsKey(id);

    /// <summary>
    /// The same check for the other direction, to be made before GetProtoIdByProtoType.
    /// </summary>
    public static bool ContainProtoType(Type type) => _type2protoid.ContainsKey(type);

    /// <exception cref="KeyNotFoundException">No class has this id.</exception>
    public static Type GetProtoTypeByProtoId(int id) => _protoid2type[id];

    /// <exception cref="KeyNotFoundException">The class has no id.</exception>
    public static int GetProtoIdByProtoType(Type type) => _type2protoid[type];

    /// <summary>
    /// Unlike the two getters above, it answers an unknown class with null, so the caller has to
    /// check the result. For id 3, GetProtoTypeByProtoId gives LoginReq, and the TypeHandle of that
    /// type leads here to LoginReq.Parser.
    /// </summary>
    public static MessageParser? GetMessageParser(RuntimeTypeHandle typeHandle) => _parsers.GetValueOrDefault(typeHandle);

    /// <summary>Fills the registry, once. The ids are not those of <see cref="MsgID"/>, and 328 and 329 are not in use.</summary>
    public static void Setup()
    {
        if (_init) return;
        _init = true;

        // The ids are written out by hand and form the contract with the other end of the
        // connection: changing one makes both sides read different messages under the same number.
        // The compiler checks only that the second argument is a message parser, not that the id
        // belongs to it.
        register(3, LoginReq.Parser);
        register(4, LoginRsp.Parser);

        register(259, AdConfReq.Parser);
        register(260, AdConfRsp.Parser);

        register(261, AdminReq.Parser);
        register(262, AdminRsp.Parser);
        // This request has no reply class of its own: the next id already belongs to SyncMoneyRsp.
        register(263, GameAdminReq.Parser);

        register(264, SyncMoneyRsp.Parser);
        register(265, SyncBallRsp.Parser);
        register(266, SyncClubRsp.Parser);
        register(267, SyncItemRsp.Parser);
        register(268, SyncChestRsp.Parser);
        register(269, UseItemReq.Parser);
        register(270, UseItemRsp.Parser);
        register(271, ChestOpenReq.Parser);
        register(272, ChestOpenRsp.Parser);
        register(273, ChestFreshReq.Parser);
        register(274, ChestFreshRsp.Parser);
        register(275, UpgradeClubReq.Parser);
        register(276, UpgradeClubRsp.Parser);
        register(277, BuyBallReq.Parser);
        register(278, BuyBallRsp.Parser);
        register(279, GoodsFreshReq.Parser);
        register(280, GoodsFreshRsp.Parser);
        register(281, MallBuyReq.Parser);
        register(282, MallBuyRsp.Parser);

        register(283, ErrorMsg.Parser);

        register(284, MatchReq.Parser);
        register(285, MatchRsp.Parser);
        register(286, MatchCancelReq.Parser);
        register(287, MatchCancelRsp.Parser);
        register(288, EnterRoomRsp.Parser);
        register(289, FightInfoRsp.Parser);
        register(290, HitStartRsp.Parser);
        register(291, HitActionMsg.Parser);
        register(292, HitResultReq.Parser);
        register(293, HitResultRsp.Parser);
        register(294, HitEndReq.Parser);
        register(295, HitEndRsp.Parser);
        register(296, FightFinishReq.Parser);
        register(297, FightFinishRsp.Parser);
        register(298, HitCountDownRsp.Parser);
        register(299, RoomCmdReq.Parser);
        register(300, RoomCmdRsp.Parser);
        register(301, ChangeBallReq.Parser);
        register(302, ChangeBallRsp.Parser);
        register(303, RestartReq.Parser);
        register(304, RestartRsp.Parser);
        register(305, ReconnectReq.Parser);
        register(306, ReconnectRsp.Parser);
        register(307, FriendFightReq.Parser);
        register(308, FriendFightRsp.Parser);

        register(309, FbIdToUidReq.Parser);
        register(310, FbIdToUidRsp.Parser);
        register(311, SendCoinsReq.Parser);
        register(312, SendCoinsRsp.Parser);
        register(313, InviteFriendsReq.Parser);
        register(314, InviteFriendsRsp.Parser);
        register(315, SentCoinUidListReq.Parser);
        register(316, SentCoinUidListRsp.Parser);

        register(317, GmReq.Parser);
        register(318, GmRsp.Parser);

        register(319, GuildCmdReq.Parser);
        register(320, GuildCmdRsp.Parser);
        register(321, GuildInfoRsp.Parser);
        register(322, GuildMemberRsp.Parser);
        register(323, GuildCreateReq.Parser);
        register(324, GuildCreateRsp.Parser);
        // A reply's id can't be computed as the request's id plus one: 325 is a request, and 326
        // is the next request, not its answer. Look up the class instead.
        register(325, GuildModifyReq.Parser);
        register(326, GuildFindReq.Parser);
        register(327, GuildFindRsp.Parser);

        register(330, BindFacebookReq.Parser);
        register(331, BindFacebookRsp.Parser);
        register(332, AuthReq.Parser);
        register(333, AuthRsp.Parser);
        register(334, LogoutReq.Parser);
        register(335, LogoutRsp.Parser);
        register(336, KickOutMsg.Parser);
        register(337, ForceUpgradeRsp.Parser);
        register(338, FacebookAwardReq.Parser);
        register(339, SyncPropRsp.Parser);
        register(340, AskDataReq.Parser);
        register(341, SyncFightInfoRsp.Parser);
        register(342, UserBriefReq.Parser);
        register(343, UserBriefRsp.Parser);
        register(344, UserStatusReq.Parser);
        register(345, UserStatusRsp.Parser);

        register(346, MailFreshReq.Parser);
        register(347, MailFreshRsp.Parser);
        register(348, MailSendReq.Parser);
        register(349, MailSendRsp.Parser);
        register(350, MailCollectReq.Parser);
        register(351, MailCollectRsp.Parser);

        register(352, HeartbeatReq.Parser);
        register(353, HeartbeatRsp.Parser);
        register(354, BroadcastRsp.Parser);
        register(355, SetAvatarReq.Parser);
        register(356, SetAvatarRsp.Parser);
        register(357, SyncAvatarRsp.Parser);
        register(358, SyncVipRsp.Parser);
        register(359, VipRewardReq.Parser);
        register(360, VipRewardRsp.Parser);
        register(361, RewardVideoReq.Parser);
        register(362, RewardVideoRsp.Parser);
        register(363, NewDayReq.Parser);
        register(364, NewDayRsp.Parser);
        register(365, CommandReq.Parser);
        register(366, CommandRsp.Parser);

        register(367, RankListReq.Parser);
        register(368, RankListRsp.Parser);
        register(369, RankUpdateReq.Parser);

        register(370, UnlockTourRsp.Parser);
        register(371, SyncTourRsp.Parser);

        register(372, PingMsg.Parser);

        register(373, RobotDataReq.Parser);

        register(374, ChangeNameReq.Parser);
        register(375, ChangeNameRsp.Parser);

        register(376, RobotHitResultReq.Parser);
        register(377, RoomChatMsg.Parser);

        register(378, BonusOpenReq.Parser);
        register(379, BonusOpenRsp.Parser);
        register(380, BonusSignupReq.Parser);
        register(381, BonusSignupRsp.Parser);
        register(382, BonusUploadReq.Parser);
        register(383, BonusUploadRsp.Parser);
        register(384, BonusAwardReq.Parser);
        register(385, BonusAwardRsp.Parser);
        register(386, BonusRankReq.Parser);
        // The highest id in use. A further message needs a number that isn't in this list, and it
        // must still fit into 16 bits, which nothing here checks.
        register(387, BonusRankRsp.Parser);
    }

    /// <summary>
    /// T is inferred from the parser, so a call names the class only once and the parser can't be
    /// stored under another class.
    /// </summary>
    static void register<T>(int id, MessageParser<T> parser) where T : IMessage<T>
    {
        // Assigning through the indexer replaces an existing entry without an error, where Add
        // would throw. If 3 were registered again with another class, _protoid2type would keep
        // only the later class, while _type2protoid would give 3 for both.
        _parsers[typeof(T).TypeHandle] = parser;
        _type2protoid[typeof(T)] = id;
        _protoid2type[id] = typeof(T);
    }
}
