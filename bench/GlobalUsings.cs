global using FernWick.Support;
