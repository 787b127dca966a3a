using System.Text.Json.Nodes;
using GameEvents;
using QSocial;

namespace FernWick.Game.Tests;

/// <summary>Friends who are real players, on the stand-alone server.</summary>
public sealed class FriendListTests : SharedServerTests
{
    /// <summary>A network on which the player is logged in. It can't tell the friends as long as they are null.</summary>
    sealed class Network(string name) : ISocialNetwork
    {
        public SocialProfile[]? Friends { get; set; }
        public Invitation? Invited { get; private set; }
        public string TitleId => "TID_UI_FRIENDS";
        public SocialProfile? Account => new(name, name, "");

        public void LogIn(bool manually, Action<SocialProfile?> answer) => answer(Account);
        public void LogOut() { }
        public void FetchFriends(Action<IReadOnlyList<SocialProfile>?> answer) => answer(Friends);
        public void Invite(Invitation invitation) => Invited = invitation;
    }

    TestGame Start(Network network, Action<QUserData>? record = null)
    {
        TestGame game = StartGame(new()
        {
            Device = network.Account!.Id,
            Settings = new() { MainServers = [Host.Address], ShareServer = "https://share.example" },
            Services = world => world.Provide<ISocialNetwork>(network),
            Record = record,
        });
        game.Send(SocialManualLogin.Create(SocialManualLogin.FromWhere.main)).Press("collect").UntilSynced();
        Server.SetSocialId(game.Record.GetUserId(), network.Account.Id);
        return game;
    }

    static List<FriendInfo> FriendsOf(TestGame game) => game.Hear((SocialProps.Friends told) => told.list)[0];

    [Fact]
    public void One_game_sends_a_heart_that_the_other_collects_and_visits_its_home()
    {
        TestGame bob = Start(new Network("Bob"), record =>
        {
            record.ownedHouses.addHouse(QGameTableTools.FindHouseForRoom(2)!, 2, false, false);
            record.energyData.DecreaseEnergy(10);
        });
        var network = new Network("Ann");
        TestGame ann = Start(network);
        network.Friends = [new("Bob", "Bob", "")]; // the network answers at last
        List<FriendInfo> friends = FriendsOf(ann);
        ann.Until(() => friends.Count == 1).Press("fold").Press("friends").Press("checkAll").Press("giveHeart").Press("invite");
        Assert.Equal($"https://share.example/{QGameConfig.GameName}/invite_friends/en", network.Invited!.Link);

        ann.Press("user_info[0]/room").Until<QMainDialog>();
        Assert.Equal(2, ann.Room.RoomData.id);

        bob.Restart().Press("fold").Press("mail").Press("friendTab");
        Assert.Equal("Ann sent you energy!", bob.Text("friendPage/titleLabel"));
        long energy = bob.Record.energyData.curValue;
        Assert.Equal(energy + 1, bob.Press("friendPage/open").Record.energyData.curValue);
    }

    [Fact]
    public void A_heart_for_a_friend_whom_the_server_learns_of_later_follows_and_the_list_is_kept()
    {
        var network = new Network("Ann") { Friends = [new("Bob", $"<b>B\n{new string('o', 10_000)}", "/etc/passwd")] };
        TestGame ann = Start(network);
        var hearts = ann.Hear((MailSendEnergy sent) => sent.to.Single());
        ann.Press("fold").Press("friends").Press("checkAll").Press("giveHeart");
        Assert.Equal("<b>B ooooooo...", ann.Text("user_info[1]/name"));
        Assert.Empty(hearts);

        string bobsId = Start(new Network("Bob")).Record.GetUserId();
        ann.Logic<QSocialLogic>().ReloadFriends();
        ann.Until(() => hearts.Count > 0);
        Assert.Equal([bobsId], hearts);

        network.Friends = null;
        FriendInfo kept = Assert.Single(FriendsOf(ann.Restart()));
        Assert.Equal((bobsId, 1), (kept.gameUserId, kept.level));
        ann.IsOnline = false;
        Assert.False(ann.Press("fold").Press("friends").Shows("uiFriendsRoot"));
    }

    const int Last = int.MaxValue;

    [Theory] // level, house and room as a friend's record tells them, and as they are listed
    [InlineData("\"12\"", "1", "2", 12, 1, 2)]
    [InlineData("12", "1", "77", 12, 1, Last)]          // a room of a newer game
    [InlineData("\"x\"", "9", "1", -1, 2, Last)]        // and a house
    [InlineData("1e99", "[]", "null", -1, -1, 0)]
    public void What_our_tables_lack_is_listed_as_the_last_they_have(
        string level, string house, string room, int listedLevel, int listedHouse, int listedRoom)
    {
        var friend = new FriendInfo();
        string brief = $$"""{"_level":{{level}},"_ownedHouses.newestHouseId":{{house}},"_ownedHouses.newestRoomId":{{room}}}""";
        FriendBrief.Fill(friend, JsonNode.Parse(brief)!.AsObject(), lastHouseId: 2);
        if (listedRoom == Last) listedRoom = QTableManager.Instance.GetHouseByID(listedHouse)!._Room.Last(id => id > 0);
        Assert.Equal((listedLevel, listedHouse, listedRoom), (friend.level, friend.newestHouseId, friend.newestRoomId));
    }
}
