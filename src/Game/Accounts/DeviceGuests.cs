using Quillfern.Engine;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Storage;
using Quillfern.Protocol.Accounts;

namespace Quillfern.Game.Accounts;

/// <summary>
/// The guests of this device: players without an e-mail account. Usually there is only one. If a guest has asked to delete their account,
/// another guest can start on the same device. Each guest has a purse of their own.
/// </summary>
public static class DeviceGuests
{
    private static string Folder => Stage.Current.Host.DataFolder;

    /// <summary>The guests, the latest one first. Guests whose accounts have been deleted by now are left out. Never empty.</summary>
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

    /// <summary>Remembers a guest who has logged in.</summary>
    public static void Add(string secret, LoggedIn login) =>
        PutFirst(new(secret, login.UserId, login.AccountDeletionPending ? LeavingAt(login.DeletedAt) : 0));

    /// <summary>Remembers that the latest guest has asked for the deletion of their account.</summary>
    /// <param name="deletedAt">Server seconds; 0 if unknown.</param>
    public static void RecordLeaving(long deletedAt) => PutFirst(All[0] with { LeavesAt = LeavingAt(deletedAt) });

    /// <summary>Puts a guest first, so that the next automatic log-in as a guest uses their account.</summary>
    public static void PutFirst(KnownGuest guest) => Save([guest, .. All.Where(other => other.Secret != guest.Secret)]);

    /// <summary>
    /// Removes the latest guest, because they have created an e-mail account and use that from now on. If there is no other guest, nothing
    /// is removed.
    /// </summary>
    public static void LetGo()
    {
        if (All is { Count: > 1 } all) Save([.. all.Skip(1)]);
    }

    /// <summary>A guest whose last day is unknown is kept in the list, since they can still change their mind.</summary>
    private static long LeavingAt(long deletedAt) => deletedAt > 0 ? deletedAt : long.MaxValue;

    private static void Save(IReadOnlyList<KnownGuest> guests) => (DeviceIdentity.Load(Folder) with { Guests = guests }).Save(Folder);
}
