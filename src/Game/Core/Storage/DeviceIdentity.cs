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
    public static DeviceIdentity Load(string folder)
    {
        var identity = ReadOrMake(folder);
        Log.KeepSecret(identity.GuestSecret);
        return identity;
    }

    private static DeviceIdentity ReadOrMake(string folder)
    {
        var file = Path.Combine(folder, "identity.json");
        if (File.Exists(file) && Read(file) is { } known) return known;
        var made = new DeviceIdentity("desk-" + RandomNumberGenerator.GetHexString(12, true), RandomNumberGenerator.GetHexString(64, true));
        var text = new JsonObject { ["deviceId"] = made.DeviceId, ["guestSecret"] = made.GuestSecret };
        SafeFile.Write(file, JsonSerializer.SerializeToUtf8Bytes(text), secret: true);
        return made;
    }

    /// <summary>Keeps the secret out of every text.</summary>
    public override string ToString() => DeviceId;

    private static DeviceIdentity? Read(string file)
    {
        try
        {
            var text = JsonText.Parse(File.ReadAllBytes(file));
            var known = new DeviceIdentity(text.Text("deviceId"), text.Text("guestSecret"));
            if (known is { DeviceId.Length: > 0, GuestSecret.Length: > 0 }) return known;
        }
        catch (JsonException)
        {
            // As bad as a file without them.
        }
        // Put aside, not overwritten: it may hold an account that somebody can still save.
        File.Move(file, file + ".unreadable", overwrite: true);
        return null;
    }
}
