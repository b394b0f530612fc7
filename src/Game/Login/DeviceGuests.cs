using Quillfern.Engine;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Storage;
using Quillfern.Protocol.Accounts;

namespace Quillfern.Game.Login;

/// <summary>
/// Who plays on this device without an address. Mostly there is one guest, whoever sits there. While one waits to be deleted somebody else may
/// begin beside him, and neither loses his purse by it.
/// </summary>
public static class DeviceGuests
{
    private static string Folder => Stage.Current.Host.DataFolder;

    /// <summary>Who has come last is the first. Whose time is over opens nothing any more.</summary>
    public static IReadOnlyList<KnownGuest> All
    {
        get
        {
            var identity = DeviceIdentity.Load(Folder);
            KnownGuest[] here =
                [.. identity.Guests.Where(static guest => guest.LeavesAt == 0 || guest.LeavesAt > TimeManager.Instance.GetLongServerTimeSeconds())];
            return here.Length > 0 ? here : [new(identity.GuestSecret)];
        }
    }

    /// <summary>A guest has come in.</summary>
    public static void Add(string secret, LoggedIn login) => PutFirst(new(secret, login.UserId, login.DeletedAt));

    /// <summary>The next start opens this one.</summary>
    public static void PutFirst(KnownGuest guest) => Save([guest, .. All.Where(other => other.Secret != guest.Secret)]);

    /// <summary>The one who is here has signed the guest book: nothing on this device opens his purse.</summary>
    public static void LetGo()
    {
        if (All is { Count: > 1 } all) Save([.. all.Skip(1)]);
    }

    private static void Save(IReadOnlyList<KnownGuest> guests) => (DeviceIdentity.Load(Folder) with { Guests = guests }).Save(Folder);
}
