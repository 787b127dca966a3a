namespace FernWick.Game;

// What a connection tells of itself

public sealed class NetworkDisconnect;
public sealed class NetworkStable { public bool isReconnect; }
public sealed class NetworkStateSensitive { public bool stable; }
public sealed class NetworkTimeOut;
public sealed class NetworkUnstable;
