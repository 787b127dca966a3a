namespace FernWick.Game;

/// <summary>What the registry needs of a table.</summary>
public interface QTableInterface
{
    /// <summary>Replaces all rows by those of this text, the whole content of a table file.</summary>
    void LoadTable(string content);
}
