using System.Text.Json.Nodes;

namespace FernWick.Game;

/// <summary>What the player has bought, and since when which offer runs. Times are seconds of the stable clock.</summary>
public sealed class QUserIAPData(QUserData userData) : IJsonUserData
{
    public sealed class ProductData
    {
        public int id;
        public int activeTime;      // 0: the offer has no end
        public int purchaseCount;
        public bool triggered;      // a limited offer has been made
    }

    /// <summary>How many deliveries are remembered. A store repeats a purchase only until its delivery is confirmed.</summary>
    const int RememberedDeliveries = 50;

    readonly List<ProductData> _products = [];
    readonly List<string> _deliveries = [];
    int _limitPackCdTime;

    ProductData? Find(int id) => _products.Find(product => product.id == id);

    public int GetProductBuyCount(int id) => Find(id)?.purchaseCount ?? 0;
    public int GetProductActiveTime(int id) => Find(id)?.activeTime ?? 0;
    public bool IsProductTriggered(int id) => Find(id)?.triggered ?? false;
    public bool IsPaidUser() => _products.Exists(product => product.purchaseCount > 0);

    public void InitProduct(int id, int time)
    {
        if (Find(id) != null) return;
        _products.Add(new ProductData { id = id, activeTime = time });
        userData.NotifyDataChange();
    }

    public void BuyProduct(int id)
    {
        if (Find(id) is { } product) product.purchaseCount++;
        else _products.Add(new ProductData { id = id, purchaseCount = 1 });
        userData.NotifyDataChange();
    }

    /// <summary>
    /// Notes that a transaction of the store is delivered. False when it was before: a store tells again of a purchase when
    /// the game was stopped before it could answer. Without an id every purchase is a new one.
    /// </summary>
    public bool NoteDelivery(string tranId)
    {
        if (string.IsNullOrEmpty(tranId)) return true;
        if (_deliveries.Contains(tranId)) return false;
        if (_deliveries.Count == RememberedDeliveries) _deliveries.RemoveAt(0);
        _deliveries.Add(tranId);
        return true;
    }

    public bool IsDelivered(string tranId) => _deliveries.Contains(tranId);

    public void TriggerProduct(int id, int time)
    {
        if (Find(id) is not { triggered: false } product) return;
        product.triggered = true;
        product.activeTime = time;
        userData.NotifyDataChange();
    }

    public int limitPackCdTime
    {
        get => _limitPackCdTime;
        set
        {
            _limitPackCdTime = value;
            userData.NotifyDataChange();
        }
    }

    public void UpdateLimitPackCdTime(int time)
    {
        if (time > _limitPackCdTime) limitPackCdTime = time;
    }

    /// <summary>The pause before the first limited offer begins when the offer of the first beginner pack ends.</summary>
    public void InitDefaultLimitPackCdTime()
    {
        if (_limitPackCdTime > 0) return;
        var first = QGameTableTools.GetBeginnerPackEntries().FirstOrDefault();
        if (first != null && GetProductActiveTime(first.Id) is >= 1 and var start) limitPackCdTime = start + first.LimitdTime;
    }

    public JsonObject ToJson() => new()
    {
        ["product"] = new JsonArray([.. _products.Select(product => new JsonObject
        {
            ["id"] = product.id, ["time"] = product.activeTime, ["count"] = product.purchaseCount, ["triggered"] = product.triggered,
        })]),
        ["limitPackCdTime"] = _limitPackCdTime,
        ["deliveries"] = new JsonArray([.. _deliveries.Select(id => JsonValue.Create(id))]),
    };

    public void FromJson(JsonObject? json)
    {
        _products.Clear();
        if (json?["product"] is not JsonArray products) return;
        foreach (var product in products.OfType<JsonObject>())
            _products.Add(new ProductData
            {
                id = product["id"].AsInt(),
                activeTime = product["time"].AsInt(),
                purchaseCount = product["count"].AsInt(),
                triggered = product["triggered"].AsBool(),
            });
        _limitPackCdTime = json["limitPackCdTime"].AsInt();
        _deliveries.Clear();
        _deliveries.AddRange((json["deliveries"] as JsonArray ?? []).Select(id => id.AsText()).OfType<string>());
    }
}
