using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.GameBase.Core;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Net.Http;
using Quillfern.Protocol.Http;

namespace Quillfern.GameBase.Net.Pictures;

/// <summary>
/// Loads pictures that servers name by address. <c>art/NAME</c> is one of the game's own drawings. Pictures with http and https addresses
/// are downloaded, each only once even if several callers ask for it.
/// </summary>
public sealed class DownloadManager : Singleton<DownloadManager>
{
    private const string OWN_ART = "art/";
    private const int MOST_BYTES = 4 << 20;
    private const int LONGEST_SIDE = 4096;

    private static readonly TimeSpan m_Limit = TimeSpan.FromSeconds(20), m_KeyLimit = TimeSpan.FromSeconds(3);

    private readonly Dictionary<string, Task<Picture?>> m_Requests = [];

    /// <summary>The pictures that have been downloaded. Each one stays in memory only as long as something uses it.</summary>
    private readonly Dictionary<string, WeakReference<Picture>> m_Library = [];

    /// <summary>Returns null if the picture can't be loaded.</summary>
    /// <param name="isPhoto">Whether this is a player's photo, which may come from the social network.</param>
    public Task<Picture?> GetPicture(string address, bool isPhoto = false)
    {
        address = FixUrlFormatting(address);
        if (DrawingOf(address) is { } own) return Task.FromResult<Picture?>(Stage.Current.Host.Pictures[own]);
        if (m_Library.TryGetValue(address, out var kept) && kept.TryGetTarget(out var known)) return Task.FromResult<Picture?>(known);
        if (!m_Requests.TryGetValue(address, out var request)) m_Requests[address] = request = Load(address, isPhoto);
        return request;
    }

    /// <summary>
    /// Returns the name of the game's own drawing that an address means. Null for any other picture, and for a drawing that this version of
    /// the game doesn't have.
    /// </summary>
    public static string? DrawingOf(string address) =>
        FixUrlFormatting(address) is var place && place.StartsWith(OWN_ART, StringComparison.Ordinal)
            && place[OWN_ART.Length..] is var name && !name.Contains('.') && Stage.Current.Host.Pictures.Has(name)
            ? name
            : null;

    /// <summary>
    /// Returns the name by which <see cref="PictureBook"/> finds the picture, wherever that comes from. The <paramref name="usual"/> drawing
    /// stands in for a picture from the web until it has been downloaded, and for a drawing that this version of the game doesn't have.
    /// </summary>
    public static string DrawingOf(string address, string usual)
    {
        address = FixUrlFormatting(address);
        if (DrawingOf(address) is { } own) return own;
        if (!IsOnWeb(address)) return usual;
        Stage.Current.Host.Pictures.Add(address, () => FromWeb(address, usual));
        return address;
    }

    /// <summary>Whether the game has this drawing, or can download the picture.</summary>
    public static bool CanShow(string address) => IsOnWeb(FixUrlFormatting(address)) || DrawingOf(address) is not null;

    /// <summary>Removes backslashes, since some servers escape the slashes of an address twice.</summary>
    private static string FixUrlFormatting(string address) => address.Replace("\\", "", StringComparison.Ordinal).Replace(' ', '+');

    private static bool IsOnWeb(string address) => Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https";

    private static Picture FromWeb(string address, string usual)
    {
        var drawing = Stage.Current.Host.Pictures[usual];
        var picture = new Picture(address, drawing.Size, drawing.Slice) { Shown = drawing.Shown ?? drawing };
        Replace();
        return picture;

        async void Replace()
        {
            if (await Instance.GetPicture(address) is not { } loaded) return;
            (loaded.StandIn, picture.Shown) = (picture.Shown, loaded);
        }
    }

    private async Task<Picture?> Load(string address, bool isPhoto)
    {
        // Lets the caller store this request first. Otherwise, a request that ends immediately would be removed before it was stored, and
        // stay there.
        await Task.Yield();
        var line = ExternalCommunicationManager.Instance;
        Picture? picture = null;
        if (IsOnWeb(address))
        {
            if (isPhoto && await GetKey(address) is { } key) picture = await Fetch($"{address}&{key}");
            else if (!isPhoto && NewerOf(address) is { } newer) picture = await Fetch(newer);
            picture ??= await Fetch(address);
        }
        m_Requests.Remove(address);
        if (picture is not null) m_Library[address] = new WeakReference<Picture>(picture);
        return picture;

        Task<Picture?> Fetch(string place) => line.Fetch(place, MOST_BYTES, m_Limit, content => Read(address, content), DestroyToken);
    }

    /// <summary>
    /// Returns the address of a newer version of the picture, which may exist beside it. Null if the server's settings name no suffix for
    /// such versions, or if the picture's name has no dot before which the suffix could stand.
    /// </summary>
    private static string? NewerOf(string address)
    {
        var suffix = DataPairManager.Instance.GetBool("USE_NEW_IMAGE_SUFFIX") ? DataPairManager.Instance.GetString("NEW_IMAGE_SUFFIX") : "";
        var dot = address.LastIndexOf('.');
        return suffix.Length == 0 || address.Contains(suffix, StringComparison.OrdinalIgnoreCase) || dot < address.LastIndexOf('/')
            ? null
            : address.Insert(dot, suffix);
    }

    /// <summary>
    /// Returns the key that the social network gives to a photo, or null if there is none. When a player changes their photo, its address
    /// stays the same, but its key doesn't. With the key in the address, the cache can't return the old photo.
    /// </summary>
    private Task<string?> GetKey(string address) => address.Contains("graph", StringComparison.Ordinal) && address.IndexOf('?') is > 0 and var end
        ? ExternalCommunicationManager.Instance.Fetch(
            address[..end] + "?redirect=0&fields=cache_key", MOST_BYTES, m_KeyLimit, ReadKey, DestroyToken, mayChange: true)
        : Task.FromResult<string?>(null);

    private static string ReadKey(byte[] reply) =>
        JsonText.Parse(reply).Member("data").Text("cache_key") is { Length: > 0 } key ? key : throw new FormatException("it has no key");

    private static Picture Read(string address, byte[] content) =>
        PictureSize.Read(content) is { X: > 0 and <= LONGEST_SIDE, Y: > 0 and <= LONGEST_SIDE } size
            ? new Picture(address, size) { Encoded = content }
            : throw new FormatException("it is of an unknown kind or too large");
}
