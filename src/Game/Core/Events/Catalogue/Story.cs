namespace GameEvents;

[Event] public partial class StoryStart(string storyId);
[Event] public partial class StoryEnd(string storyId);
[Event] public partial class HasStoryRunning(Action<bool> callback);
[Event] public partial class StoryNextStep;
[Event] public partial class StoryNextStory(int optId);                         // the option that the player chose, from 1
[Event] public partial class StorySkip;
[Event] public partial class StoryCloseCurrentDialog;
[Event] public partial class StoryForceFinishAll;
[Event] public partial class StoryJumpToLastStep;
[Event] public partial class IsOpenDialogInStoryEnd(int currentStep, Action<bool> callback);

// ---- The home screen stands back while a story runs

[Event] public partial class SetAllMainDialogUiElementInvisible(Action<List<Node>>? getMovedGameObjects);
[Event] public partial class SetAllMainDialogUiElementVisible(List<Node>? movedGameObjects);
[Event] public partial class IsUIElementsHiddenByStory(Action<bool> callback);
