namespace KeshSDK.Ad;

/// <summary>Where units put their ads, and learn how they rank.</summary>
public interface IInstanceContainer
{
    bool RegisterAdInstance(QAdInterInstance instance);
    QAdInterInstance? GetTopEcpmInstance();

    /// <summary>How many ads earn at least that price.</summary>
    int GetEcpmSequenceOfPrice(float price);
}
