using System.Text.Json;
using Quillfern.Protocol.Http;
using Quillfern.Protocol.Items;

namespace Quillfern.Server;

/// <summary>What whoever runs the server can decide, in a file <c>settings.json</c> in its data folder. What it leaves out stays as it is here.</summary>
public sealed class ServerSettings
{
    private const string FILE = "settings.json";

    /// <summary>Players are asked for their age before they can log in.</summary>
    public bool AsksForAge { get; init; }

    /// <summary>The numbers of those who see the tools of who builds the game. They have no other right.</summary>
    public IReadOnlyList<int> Developers { get; init; } = [];

    /// <summary>The code that newcomers read in the paper.</summary>
    public const string FIRST_COUPON = "FERN-2026";

    /// <summary>What each code gives, by the numbers of the things.</summary>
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
        catch (Exception fault) when (fault is JsonException or InvalidOperationException)
        {
            throw new ArgumentException($"{file} can't be used: {fault.Message}", fault);
        }
    }
}
