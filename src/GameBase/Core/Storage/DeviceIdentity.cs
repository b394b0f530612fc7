using System.Security.Cryptography;
using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Storage;
using Quillfern.Protocol.Http;

namespace Quillfern.GameBase.Core.Storage;

/// <summary>A player without an e-mail address who has played on this device. Only the secret opens their account.</summary>
/// <param name="Player">The player's id. 0 while it isn't known.</param>
/// <param name="LeavesAt">Server seconds at which the account will be deleted at the player's request. 0 if no deletion is planned.</param>
public sealed record KnownGuest(string Secret, int Player = 0, long LeavesAt = 0)
{
    /// <summary>Leaves out the secret, so that it never appears in a text.</summary>
    public override string ToString() => $"guest {Player}";
}

/// <summary>
/// The identity of this device: an id that is sent with every request and proves nothing, and the guest's secret, which opens the account.
/// They are stored apart from the preferences, in a file that only its owner can read, so that the account survives a log-out.
/// </summary>
public sealed record DeviceIdentity(string DeviceId, string GuestSecret)
{
    /// <summary>Whether the identity has just been created, because none was stored or the stored one can't be read.</summary>
    public bool IsNew { get; private init; }

    /// <summary>All guests of this device. There is nearly always just one, with the device's own secret.</summary>
    public IReadOnlyList<KnownGuest> Guests { get; init; } = [new(GuestSecret)];

    /// <summary>Whether there was an earlier identity that can't be read any more.</summary>
    public bool ReplacesLost { get; private init; }

    public static DeviceIdentity Load(string folder)
    {
        var identity = ReadOrMake(folder);
        Log.KeepSecret(identity.GuestSecret);
        foreach (var guest in identity.Guests) Log.KeepSecret(guest.Secret);
        return identity;
    }

    public static string NewSecret() => RandomNumberGenerator.GetHexString(64, true);

    public void Save(string folder)
    {
        var text = JsonSerializer.SerializeToUtf8Bytes(new JsonObject
        {
            ["deviceId"] = DeviceId,
            ["guestSecret"] = GuestSecret,
            ["guests"] = new JsonArray([.. Guests.Select(static guest => new JsonObject
            {
                ["secret"] = guest.Secret, ["player"] = guest.Player, ["leavesAt"] = guest.LeavesAt,
            })]),
        });
        foreach (var file in FilesIn(folder)) Write(file, text, IsNew);
    }

    /// <summary>
    /// Returns the files in which the identity is stored. There are two copies, since nothing else opens a guest's account.
    /// </summary>
    private static string[] FilesIn(string folder) => [Path.Combine(folder, "identity.json"), Path.Combine(folder, "spare.identity.json")];

    private static DeviceIdentity ReadOrMake(string folder)
    {
        var files = FilesIn(folder);
        var wasKnown = files.Any(File.Exists);
        var identity = files.Select(Read).FirstOrDefault(static known => known is not null)
            ?? new("desk-" + RandomNumberGenerator.GetHexString(12, true), NewSecret()) { IsNew = true, ReplacesLost = wasKnown };
        identity.Save(folder);
        return identity;
    }

    private static void Write(string file, byte[] text, bool isNew)
    {
        try
        {
            if (!File.Exists(file) || !File.ReadAllBytes(file).SequenceEqual(text)) SafeFile.Write(file, text, secret: true);
        }
        catch (Exception fault) when (!isNew && fault is IOException or UnauthorizedAccessException)
        {
            // The other copy is still there. At the next start the game tries again to write this one.
            Log.Warning($"{file} can't be written: {fault.Message}");
        }
    }

    /// <summary>Leaves out the secret, so that it never appears in a text.</summary>
    public override string ToString() => DeviceId;

    private static DeviceIdentity? Read(string file)
    {
        if (!File.Exists(file)) return null;
        try
        {
            var text = JsonText.Parse(File.ReadAllBytes(file));
            var known = new DeviceIdentity(text.Text("deviceId"), text.Text("guestSecret"));
            KnownGuest[] guests =
                [.. text.Objects("guests").Select(static guest => new KnownGuest(guest.Text("secret"), guest.Int("player"), guest.Long("leavesAt")))];
            if (known is { DeviceId.Length: > 0, GuestSecret.Length: > 0 }) return guests.Length > 0 ? known with { Guests = guests } : known;
        }
        catch (Exception fault) when (fault is JsonException or IOException)
        {
            Log.Warning($"{file} can't be read: {fault.Message}");
        }
        try
        {
            // The file is renamed, so that it isn't overwritten: somebody may still be able to rescue an account from it.
            File.Move(file, file + ".unreadable", overwrite: true);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // On Windows, another program may have locked the file. The other copy is usually enough. Otherwise, no new identity can be saved
            // over this file, so the game doesn't start until the file is free.
            Log.Warning($"{file} can't be renamed: {fault.Message}");
        }
        return null;
    }
}
