namespace FernWick.Engine;

/// <summary>What is drawn over what: later ones lie above earlier ones.</summary>
public enum SortingLayer { Default, Ground, Element, Effect, GameUI, UponGameUI, UI }
