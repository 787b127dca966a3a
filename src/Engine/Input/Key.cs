namespace FernWick.Engine;

/// <summary>
/// The keys of a keyboard: letters by what is printed on them, the others by where they are on an American one. The numbers are the usual
/// virtual key codes.
/// </summary>
public enum Key
{
    None = 0, Back = 8, Tab = 9, Enter = 13, Escape = 27, Space = 32,
    PageUp = 33, PageDown = 34, End = 35, Home = 36, Left = 37, Up = 38, Right = 39, Down = 40, Insert = 45, Delete = 46,
    D0 = 48, D1, D2, D3, D4, D5, D6, D7, D8, D9,
    A = 65, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    F1 = 112, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    LeftShift = 160, RightShift, LeftControl, RightControl, LeftAlt, RightAlt,
    Plus = 187, Comma, Minus, Period,
}
