/*
 * Declares debugging messages in two namespaces: DebugUIInfo and its mode enum sit in DebugEvents,
 * so a sender needs that namespace besides GameEvents.
 */
namespace GameEvents
{
    [Event] public partial class DebugSetValue(string key, string value);
    [Event] public partial class DebugAdminResponce(string cmd, string resp);
    [Event] public partial class DebugSaveData;
    [Event] public partial class DebugLoadData;
    [Event] public partial class DebugNormalTimeUpdated;
}

namespace DebugEvents
{
    public enum UIINFO_MODE { pushDlg, popDlg }

    [Event] public partial class DebugUIInfo(UIINFO_MODE uiInfoMode, string name);
}
