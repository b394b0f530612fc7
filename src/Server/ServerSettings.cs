using System.Text.Json;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;

namespace Quillfern.Server;

/// <summary>
/// Settings for the person who runs the server, from a file <c>settings.json</c> in its data folder. Settings that the file leaves out have
/// the default values of this class.
/// </summary>
public sealed class ServerSettings
{
    private const string FILE = "settings.json";

    /// <summary>Whether players are asked for their age before they can log in.</summary>
    public bool AsksForAge { get; init; }

    /// <summary>The numbers of the players who see the developers' tools. They have no other rights.</summary>
    public IReadOnlyList<int> Developers { get; init; } = [];

    /// <summary>The coupon code that newcomers find in the news.</summary>
    public const string FIRST_COUPON = "FERN-LEAF";

    /// <summary>The items that each coupon code gives, by their numbers.</summary>
    public IReadOnlyDictionary<string, int[]> Coupons { get; init; } =
        new Dictionary<string, int[]> { [FIRST_COUPON] = [ItemIds.SPIN_TOKEN, ItemIds.VAULT_KEY] };

    public static ServerSettings Read(string folder)
    {
        var file = Path.Combine(folder, FILE);
        if (!File.Exists(file)) return new();
        try
        {
            var settings = JsonText.Parse(File.ReadAllBytes(file));
            var usual = new ServerSettings();
            return new()
            {
                AsksForAge = settings.Bool("ageGateRequired", usual.AsksForAge),
                Developers = [.. settings.Array("developers").Select(static player => player.GetInt32())],
                Coupons = settings.Has("coupons")
                    ? settings.Member("coupons").EnumerateObject().ToDictionary(
                        static coupon => coupon.Name.ToUpperInvariant(), static coupon => coupon.Value.Deserialize<int[]>() ?? [])
                    : usual.Coupons,
            };
        }
        catch (Exception fault) when (fault is JsonException or InvalidOperationException or FormatException or ArgumentException)
        {
            throw new ArgumentException($"{file} can't be used: {fault.Message}", fault);
        }
    }
}
