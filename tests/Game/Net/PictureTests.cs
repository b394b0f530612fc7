/*
 * Checks how pictures are fetched, cached, refused and replaced by drawings, with a small local
 * web server as the network. A test puts bytes into the server's Files, asks DownloadManager for
 * an address, and then compares the picture with what was put in and the requests with the
 * server's Asked list. Most requests go through Get, which waits for the download to end. A
 * restart is played by StartAnew followed by another Init of ExternalCommunicationManager, the
 * same call that the constructor makes for the first start.
 */
using Quillfern.Engine.Drawing;
using Quillfern.Game.Tests.Support;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Net.Http;
using Quillfern.GameBase.Net.Pictures;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tests.Net;

public sealed class PictureTests : StageTest
{
    /// <summary>The game itself reads only the first bytes of a picture.</summary>
    private static byte[] Png(int width, int height) =>
        [0x89, .. "PNG\r\n\x1a\n"u8, 0, 0, 0, 13, .. "IHDR"u8, 0, 0, (byte)(width >> 8), (byte)width, 0, 0, (byte)(height >> 8), (byte)height];

    /// <summary>
    /// Files is keyed by the part of the address after the host, query included. A name that isn't
    /// in it counts as missing.
    /// </summary>
    private readonly FileServer m_Web = new();

    public PictureTests() => ExternalCommunicationManager.Instance.Init(new BaseConfig(), new ConnectionBoxes());

    [Fact]
    public void A_picture_is_downloaded_once_however_many_ask_and_is_there_without_a_network_next_time()
    {
        // Png writes each side as two bytes, high byte first, so 300 becomes 1 and 44. Sides above
        // 65,535 would lose their upper bits.
        m_Web.Files["cat.png"] = Png(300, 200);
        // This task is left running on purpose, so that the next request for the address comes
        // while the first may still be loading.
        _ = DownloadManager.Instance.GetPicture(m_Web.Address + "cat.png");
        var cat = Get(m_Web.Address + "cat.png");
        Assert.Same(cat, Get(m_Web.Address + "cat.png"));
        Assert.Equal(new(300, 200), cat?.Size);
        Assert.Equal(["cat.png"], m_Web.Asked);

        // With the server gone, only a stored copy can answer after the restart. Dispose of the
        // test calls this a second time, so the server has to bear that.
        m_Web.Dispose();
        StartAnew();
        ExternalCommunicationManager.Instance.Init(new BaseConfig(), new ConnectionBoxes());
        Assert.NotNull(Get(m_Web.Address + "cat.png")?.Encoded);
    }

    [Fact]
    public void Files_that_are_no_valid_pictures_are_not_shown_and_are_requested_again()
    {
        m_Web.Files["page.png"] = "<html>"u8.ToArray();
        m_Web.Files["huge.png"] = Png(50_000, 10);
        // The header is a valid 10 by 10 picture, and the 5 << 20 = 5,242,880 bytes behind it make
        // only the size of the file the reason for refusal.
        m_Web.Files["heavy.png"] = [.. Png(10, 10), .. new byte[5 << 20]];
        foreach (var name in (string[])["page.png", "huge.png", "heavy.png", "missing.png", "page.png"]) Assert.Null(Get(m_Web.Address + name));
        // The page was asked for first and last in the loop. Two requests show that a failure
        // isn't remembered.
        Assert.Equal(2, m_Web.Asked.Count(name => name == "page.png"));
    }

    [Fact]
    public void A_newer_version_of_a_picture_is_preferred_if_the_server_has_one()
    {
        DataPairManager.Instance.Init([new("USE_NEW_IMAGE_SUFFIX", "true"), new("NEW_IMAGE_SUFFIX", "_v2")]);
        (m_Web.Files["cat.png"], m_Web.Files["cat_v2.png"], m_Web.Files["dog.png"]) = (Png(100, 100), Png(200, 200), Png(300, 300));
        // The cat gets its newer version of 200, the dog has none and falls back to its own 300. A
        // picture that fails counts as 0 and so breaks the comparison.
        Assert.Equal([200, 300, 200], ((string[])["cat.png", "dog.png", "cat_v2.png"]).Select(name => Get(m_Web.Address + name)?.Size.X ?? 0));
    }

    [Fact]
    public void A_picture_whose_name_has_no_dot_is_requested_only_by_its_own_address()
    {
        DataPairManager.Instance.Init([new("USE_NEW_IMAGE_SUFFIX", "true"), new("NEW_IMAGE_SUFFIX", "_v2")]);
        // The only dot of this name is in the folder, before the last slash. A suffix put before
        // that dot would ask for another folder, which the Asked list would show.
        m_Web.Files["v1.2/901"] = Png(100, 100);
        Assert.Equal(100, Get(m_Web.Address + "v1.2/901")?.Size.X);
        Assert.Equal(["v1.2/901"], m_Web.Asked);
        // There is no dot in the whole address, and nobody answers at it.
        Assert.Null(Get("http://localhost:1/901"));
    }

    [Fact]
    public void A_new_photo_at_the_same_address_is_seen_at_the_next_start()
    {
        const string PHOTO = "graph/7/picture?type=large", KEY = "graph/7/picture?redirect=0&fields=cache_key";
        (m_Web.Files[KEY], m_Web.Files[PHOTO + "&k1"]) = ([.. """{"data":{"cache_key":"k1"}}"""u8], Png(100, 100));
        Assert.Equal(100, WidthAtNextStart());
        (m_Web.Files[KEY], m_Web.Files[PHOTO + "&k2"]) = ([.. """{"data":{"cache_key":"k2"}}"""u8], Png(200, 200));
        Assert.Equal(200, WidthAtNextStart());

        // While the network gives no key, the last one finds the photo in the cache.
        m_Web.Files.Remove(KEY);
        Assert.Equal(200, WidthAtNextStart());
        // The last two starts both used k2, but only one of them asked the server for the photo.
        Assert.Single(m_Web.Asked, PHOTO + "&k2");

        // Without a usable key, and if there is nothing at the address with the key, the plain address counts.
        m_Web.Files[PHOTO] = Png(300, 300);
        // The first two replies hold no key. The third holds one, but nothing lies at the address
        // ending in &k3, so that request fails before the plain one is made.
        foreach (var reply in (string[])["""{"data":{}}""", "<html>", """{"data":{"cache_key":"k3"}}"""])
        {
            m_Web.Files[KEY] = System.Text.Encoding.UTF8.GetBytes(reply);
            Assert.Equal(300, WidthAtNextStart());
        }

        float? WidthAtNextStart()
        {
            StartAnew();
            ExternalCommunicationManager.Instance.Init(new BaseConfig(), new ConnectionBoxes());
            var portrait = new PlayerPicture();
            portrait.Show(7, m_Web.Address + PHOTO);
            Until(() => portrait.Picture?.Encoded is not null);
            return portrait.Picture?.Size.X;
        }
    }

    [Fact]
    public void A_drawing_stands_in_for_a_picture_from_the_web_until_it_has_arrived()
    {
        m_Web.Files["chest.png"] = Png(300, 200);
        var (chest, missing) = (Show("chest.png"), Show("missing.png"));
        // Waiting for the request for the missing file as well makes sure that its drawing stays
        // because the download failed, not because it never began.
        Until(() => chest.Shown != Stage.Host.Pictures["icons/gift"] && m_Web.Asked.Contains("missing.png"));
        Assert.Equal(new(300, 200), chest.Shown!.Size);
        Wait(0.5f);
        Assert.Same(Stage.Host.Pictures["icons/gift"], missing.Shown);
        Assert.Equal("icons/star", DownloadManager.DrawingOf("art/nothing", "icons/star"));

        Picture Show(string file)
        {
            // Some servers escape the slashes of an address twice.
            var address = (m_Web.Address + file).Replace("/", "\\/", StringComparison.Ordinal);
            var picture = Stage.Host.Pictures[DownloadManager.DrawingOf(address, "icons/gift")];
            Assert.Same(Stage.Host.Pictures["icons/gift"], picture.Shown);
            return picture;
        }
    }

    [Theory]
    [InlineData("art/avatars/avatar_12_wolf", true)]
    [InlineData("art/../art/avatars/avatar_12_wolf", false)]
    [InlineData("art/nothing", false)]
    [InlineData("file://FOLDER/cat.png", false)]
    [InlineData("", false)]
    public void Picture_addresses_can_name_the_games_own_drawings_but_no_other_local_files(string address, bool isThere)
    {
        // The file really exists, so a null for its file address means that it was refused, not
        // that it wasn't found.
        File.WriteAllBytes(Path.Combine(Host.DataFolder, "cat.png"), Png(300, 200));
        Assert.Equal(isThere, Get(address.Replace("FOLDER", Host.DataFolder, StringComparison.Ordinal)) is not null);
    }

    public override void Dispose()
    {
        base.Dispose();
        m_Web.Dispose();
        GC.SuppressFinalize(this);
    }

    private Picture? Get(string address)
    {
        // A null result stands for a picture that can't be had. A task that failed with an
        // exception would throw at Result instead, so the tests also show that bad files don't end
        // that way.
        var picture = DownloadManager.Instance.GetPicture(address);
        Until(() => picture.IsCompleted);
        return picture.Result;
    }
}
