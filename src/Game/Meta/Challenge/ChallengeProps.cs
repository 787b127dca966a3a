namespace ChallengeProps;

// The state of the weekly challenge that buttons and labels follow. A new listener gets the present value at once.

[Event] public partial class Avaiable(bool avaible);
