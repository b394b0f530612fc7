using System.Security.Cryptography;
using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Storage;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Core.Storage;

/// <summary>Somebody who plays here without an address. His secret alone opens his purse.</summary>
/// <param name="Player">His number; 0 as long as nobody knows it.</param>
/// <param name="LeavesAt">Server seconds at which he is deleted, as he has asked; 0 for who stays.</param>
public sealed record KnownGuest(string Secret, int Player = 0, long LeavesAt = 0)
{
    /// <summary>Keeps the secret out of every text.</summary>
    public override string ToString() => $"guest {Player}";
}

/// <summary>
/// Who this device is: a label that travels with every request and proves nothing, and the guest's secret, which proves everything. They
/// lie outside the preferences, in a file that only its owner can read, so that a log-out doesn't lose the account.
/// </summary>
public sealed record DeviceIdentity(string DeviceId, string GuestSecret)
{
    /// <summary>Made just now: this device was unknown, or has lost what it was known by.</summary>
    public bool IsNew { get; private init; }

    /// <summary>Nearly always one, whom the device's own secret opens.</summary>
    public IReadOnlyList<KnownGuest> Guests { get; init; } = [new(GuestSecret)];

    /// <summary>There was another identity, which nobody can read any more.</summary>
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

    /// <summary>Nothing else opens a guest's purse, so it lies there twice.</summary>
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
            // The other one is there, and the next start tries again.
            Log.Warning($"{file} can't be written: {fault.Message}");
        }
    }

    /// <summary>Keeps the secret out of every text.</summary>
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
        // Put aside, not overwritten: it may hold an account that somebody can still save.
        File.Move(file, file + ".unreadable", overwrite: true);
        return null;
    }
}
