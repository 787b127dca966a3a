namespace FernWick.Game;

public enum QChestType { LEVEL, CHALLENGE }
