namespace FernWick.Server;

/// <summary>
/// Ends a request that can't be granted. The reason goes to the sender and the log, so it never holds what was sent.
/// </summary>
sealed class Refusal(ReplyCode code, string reason, int status = 400) : Exception(reason)
{
    public ReplyCode Code => code;
    public int Status => status;
}
