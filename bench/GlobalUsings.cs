global using FernWick.Support;
global using FernWick.Tools;
