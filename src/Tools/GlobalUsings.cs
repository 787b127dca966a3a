global using System.Numerics;
global using FernWick.Engine;
global using FernWick.Game;
global using FernWick.Tools;
