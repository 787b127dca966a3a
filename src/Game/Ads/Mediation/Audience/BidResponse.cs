/*
 * Wraps a platform client's bid answer and forwards each read and each win or loss notice to it,
 * keeping no copy, so reading a value twice asks the client twice.
 */
using KeshFBAN.Common;

namespace KeshFBAN.Api;

/// <summary>The audience network's answer to a <see cref="BidRequest"/>.</summary>
public sealed class BidResponse(IBidResponseClient client)
{
    public bool isSuccess() => client.isSuccess();
    public string? getErrorMessage() => client.getErrorMessage();
    public string getPlacementID() => client.getPlacementID();
    public string getBidRequestID() => client.getBidRequestID();
    public string getPayload() => client.getPayload();
    public float getPrice() => client.getPrice();
    public void notifyWin() => client.notifyWin();
    public void notifyLoss() => client.notifyLoss();
}
