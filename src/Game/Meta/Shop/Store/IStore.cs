namespace FernWick.Game;

/// <summary>The platform's store. Products go by their platform identifier; all calls and answers are on the main thread.</summary>
public interface IStore
{
    /// <summary>Price texts have arrived or changed.</summary>
    event Action? PricesChanged;

    /// <summary>What is paid for and not yet finished. The store keeps this list across starts of the game.</summary>
    IReadOnlyList<Purchase> Undelivered { get; }

    /// <summary>Null while the store doesn't know the product.</summary>
    StorePrice? PriceOf(string product);

    /// <summary>Lets the player pay. What was bought stands in <see cref="Undelivered"/> before the answer comes.</summary>
    void Buy(string product, Action<PurchaseResult> answer);

    /// <summary>Tells the store that the purchase has been delivered.</summary>
    void Finish(Purchase purchase);
}

public enum PurchaseResult { Bought, Cancelled, Failed }

/// <param name="Text">As the store shows it, like "US$4.99".</param>
public sealed record StorePrice(string Text, float Amount, string Currency);

public sealed record Purchase(string TransactionId, string Product);
