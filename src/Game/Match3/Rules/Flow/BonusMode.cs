namespace QMatch3;

/// <summary>The bonus after a won level: not yet, won and about to begin, under way.</summary>
public enum BonusMode { INIT = 0, WAITING = 1, RUNNING = 2 }
