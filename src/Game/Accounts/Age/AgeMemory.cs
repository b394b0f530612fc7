using Quillfern.Engine;
using Quillfern.GameBase.Core.Storage;

namespace Quillfern.Game.Accounts.Age;

/// <summary>
/// Remembers on this device how the question about the player's age ended. The answer is private, so it is stored like a password and left
/// out of error reports. A log-out deletes it.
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
