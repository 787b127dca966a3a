namespace GameEvents;

// ---- The map of the weekly challenge

/// <summary>Opens the map. The answer is false while its content isn't there.</summary>
[Event] public partial class EnterChallenge(QChallengeChangePositionReason reason, bool showWaiting, Action<bool>? onEnter);

[Event] public partial class ChallengePlayM3;
[Event] public partial class ChallengeOpenNode(QChallengeNode node);
[Event] public partial class ChallengePrepare(int stageId, int index);
[Event] public partial class ChallengeShowM3Button(int stage);
[Event] public partial class ChallengePositionChanged(QChallengeChangePositionReason reason);
[Event] public partial class ChallengeM3Success(int stageId);
[Event] public partial class ChallengeChestOpened(int chestId);
[Event] public partial class ChallengeReset;
[Event] public partial class ChallengUnloadBundle;
[Event] public partial class ChallengeDebug;

// ---- Its moves

[Event] public partial class ChallengeCostStep(int step);
[Event] public partial class ChallengeBuyStep(Action<bool> callback, Vector2 wordPos);
[Event] public partial class ChallengeSyncStepWithAnim(Vector2 startPos);
