namespace QSettingEvents;

// Properties: a new listener receives the present value at once.

[Event] public partial class SoundEnabled(bool enabled);
[Event] public partial class MusicEnabled(bool enabled);
[Event] public partial class NotificationEnabled(bool enabled);
[Event] public partial class HighQualityEnabled(bool enabled);
[Event] public partial class CurrentLanguage(string lang);
