using System.Security.Cryptography;
using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Storage;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Core.Storage;

/// <summary>
/// Who this device is: a label that travels with every request and proves nothing, and the guest's secret, which proves everything. They
/// lie outside the preferences, in a file that only its owner can read, so that a log-out doesn't lose the account.
/// </summary>
public sealed record DeviceIdentity(string DeviceId, string GuestSecret)
{
    /// <summary>Made just now: this device was unknown, or has lost what it was known by.</summary>
    public bool IsNew { get; private init; }

    /// <summary>There was another identity, which nobody can read any more.</summary>
    public bool ReplacesLost { get; private init; }

    public static DeviceIdentity Load(string folder)
    {
        var identity = ReadOrMake(folder);
        Log.KeepSecret(identity.GuestSecret);
        return identity;
    }

    private static DeviceIdentity ReadOrMake(string folder)
    {
        // Nothing else opens a guest's purse, so it lies there twice.
        string[] files = [Path.Combine(folder, "identity.json"), Path.Combine(folder, "spare.identity.json")];
        var wasKnown = files.Any(File.Exists);
        var identity = files.Select(Read).FirstOrDefault(static known => known is not null)
            ?? new("desk-" + RandomNumberGenerator.GetHexString(12, true), RandomNumberGenerator.GetHexString(64, true)) { IsNew = true, ReplacesLost = wasKnown };
        var text = JsonSerializer.SerializeToUtf8Bytes(new JsonObject { ["deviceId"] = identity.DeviceId, ["guestSecret"] = identity.GuestSecret });
        foreach (var file in files) Keep(file, text, identity.IsNew);
        return identity;
    }

    private static void Keep(string file, byte[] text, bool isNew)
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
            if (known is { DeviceId.Length: > 0, GuestSecret.Length: > 0 }) return known;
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
