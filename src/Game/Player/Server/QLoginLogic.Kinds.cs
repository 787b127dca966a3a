/*
 * Holds the stages of a login that GetLoginStatus reports to its callback.
 */
namespace FernWick.Game;

public partial class QLoginLogic : QLogicBase
{
    public enum LoginState { NOT_LOGIN, CONNECTING, LOGIN_SUCCESS }
}
