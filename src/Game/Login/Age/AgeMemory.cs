using Quillfern.Engine;
using Quillfern.Game.Core.Storage;

namespace Quillfern.Game.Login.Age;

/// <summary>
/// How this device's question about age has ended. It is nobody's business, so it is kept like a password and told to no report; a log-out
/// forgets it.
/// </summary>
internal static class AgeMemory
{
    private const string CONFIRMED = "ageLockedConfirmed";
    private const string BLOCKED = "ageLockedBlocked";

    public static bool IsConfirmed => Storage.Load() == CONFIRMED;
    public static bool IsBlocked => Storage.Load() == BLOCKED;

    private static ProtectedStorage Storage => new(Stage.Current.Host.DataFolder, "gate");

    public static void Confirm() => Storage.Save(CONFIRMED);
    public static void Block() => Storage.Save(BLOCKED);
}
