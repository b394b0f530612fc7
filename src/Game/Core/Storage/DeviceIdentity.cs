using System.Security.Cryptography;
using System.Text.Json;
using System.Text.Json.Nodes;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Storage;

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
            var text = JsonNode.Parse(File.ReadAllBytes(file))!.AsObject();
            return new DeviceIdentity((string)text["deviceId"]!, (string)text["guestSecret"]!);
        }
        catch (Exception fault) when (fault is JsonException or InvalidOperationException or NullReferenceException or ArgumentNullException)
        {
            // Put aside, not overwritten: it may hold an account that somebody can still save.
            File.Move(file, file + ".unreadable", overwrite: true);
            return null;
        }
    }
}
