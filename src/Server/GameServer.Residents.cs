using System.Collections.Concurrent;

namespace FernWick.Server;

/// <summary>The residents: accounts that belong to the game itself. No device can log in to them.</summary>
public sealed partial class GameServer
{
    const long DaySeconds = 24 * 3600;

    /// <summary>The game's day begins at 05:00 UTC.</summary>
    internal const long DayStartSeconds = 5 * 3600;

    readonly ConcurrentDictionary<string, Resident> _residents = [];

    public void SetResident(Resident resident)
    {
        _residents[resident.SocialId] = resident;
        int generation = store.Generation;
        try
        {
            StoreResident(resident);
        }
        catch (Exception e) when (GameStore.IsCorruption(e))
        {
            RestartStore(generation);
        }
    }

    void StoreResident(Resident resident) => store.Together(() =>
    {
        string? accountId = store.AccountOfSocialId(resident.SocialId);
        if (accountId == null) store.AddAccount(accountId = NewId(), resident.SocialId, Now);
        store.SaveFile(accountId, new StoredFile(resident.Record, "{}"), Now);
        return true;
    });

    Resident? FindResident(string accountId) =>
        _residents.Values.FirstOrDefault(resident => store.AccountOfSocialId(resident.SocialId) == accountId);

    /// <summary>Schedules a resident's return gift: one a day, however many gifts the player sends.</summary>
    void PromiseGift(Resident resident, string residentId, string recipient)
    {
        long tomorrow = (DayOf(Now) + 1) * DaySeconds + DayStartSeconds;
        store.AddPromise(recipient, new Promise(residentId, EnergyGift.Write(residentId, resident.Name, resident.Picture), tomorrow));
    }

    void KeepPromises(string recipient)
    {
        foreach (Promise promise in store.TakeDuePromises(recipient, Now))
            if (TakesGift(recipient, promise.Sender)) store.AddMail(NewId(), recipient, promise.Content, Now, 0);
    }
}
