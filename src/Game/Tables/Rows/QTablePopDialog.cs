namespace FernWick.Game;

/// <summary>What pops up by itself, on which occasion and in which order.</summary>
[Table("pop_dialog")]
public sealed partial class QTablePopDialog
{
    public sealed partial class Entry
    {
        public readonly int Id;
        public readonly string Name;
        public readonly QPopDialogLogic.PopCondition Condition;
        public readonly QPopDialogLogic.PopEvent Event;
        public readonly int Eat;                            // see QPopDialogLogic.EatType
        public readonly int Order;
    }
}
