namespace QUIEvents;

[Event] public partial class DialogPush(string dialogName);
[Event] public partial class DialogPushFinish(string dialogName);               // its opening animation is over
[Event] public partial class DialogPop(string dialogName, QGameDialogBase dialog);
[Event] public partial class DialogPopFinish(string dialogName);
[Event] public partial class ClearDialog;
