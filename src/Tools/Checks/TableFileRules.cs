namespace FernWick.Tools;

/// <summary>Keys of all tables. Whether each cell is of its kind, the strict loading has told before.</summary>
sealed class TableFileRules : ContentRules
{
    public override void Check()
    {
        foreach (var table in Tables.Missing) Fault($"{table.File}: empty, and the game can't start without it");
        foreach (var table in Tables.Tables)
            foreach (var row in table.HiddenRows) Fault(row, "id", "a later row has the same");
    }
}
