namespace UserDataProps;

// Values of the player's record that labels and buttons follow. A new listener gets the present one at once.

[Event] public partial class Id(string id);
[Event] public partial class Name(string name);
[Event] public partial class AvatarUrl(string? url);
[Event] public partial class Coin(long count);
[Event] public partial class Gem(long count);
[Event] public partial class Ticket(long count);
[Event] public partial class Level(int level);
[Event] public partial class Energy;                // read the energy record
[Event] public partial class Beauty;                // read the current room
