global using System.Numerics;
global using FernWick.Engine;
