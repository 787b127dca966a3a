namespace ChallengeProps;

// The state of the weekly challenge that buttons and labels follow. A new listener gets the present value at once.

[Event] public partial class Avaiable(bool avaible);

/// <summary>The time is in seconds: until it closes while it is open, else until it opens.</summary>
[Event] public partial class State(QUserChallengeData.State state, int remainTime);

/// <summary>The time is the server's second at which the recovery ends.</summary>
[Event] public partial class StepLeft(int step, bool isInRecovery, int recoveryTime);

[Event] public partial class RoomUnlocked(bool unlocked);
