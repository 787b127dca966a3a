namespace FernWick.Tools;

/// <summary>Checks the keys of all tables. The types of the cells were checked by the strict loading before.</summary>
sealed class TableFileRules : ContentRules
{
    public override void Check()
    {
        foreach (var table in Tables.Missing) Fault($"{table.File}: empty, and the game can't start without it");
        foreach (var table in Tables.Tables)
            foreach (var row in table.HiddenRows) Fault(row, "id", "a later row has the same");
    }
}
