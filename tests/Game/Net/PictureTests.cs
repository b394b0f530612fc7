using Quillfern.Engine.Drawing;
using Quillfern.Game.Core.Configuration;
using Quillfern.Game.Net.Http;
using Quillfern.Game.Net.Pictures;
using Quillfern.Game.Tests.Support;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Tests.Net;

public sealed class PictureTests : StageTest
{
    /// <summary>The game itself reads only the first bytes of a picture.</summary>
    private static byte[] Png(int width, int height) =>
        [0x89, .. "PNG\r\n\x1a\n"u8, 0, 0, 0, 13, .. "IHDR"u8, 0, 0, (byte)(width >> 8), (byte)width, 0, 0, (byte)(height >> 8), (byte)height];

    private readonly FileServer m_Web = new();

    public PictureTests() => ExternalCommunicationManager.Instance.Init(new BaseConfig(), new ConnectionBoxes());

    [Fact]
    public void A_picture_is_downloaded_once_however_many_ask_and_is_there_without_a_network_next_time()
    {
        m_Web.Files["cat.png"] = Png(300, 200);
        _ = DownloadManager.Instance.GetPicture(m_Web.Address + "cat.png");
        var cat = Get(m_Web.Address + "cat.png");
        Assert.Same(cat, Get(m_Web.Address + "cat.png"));
        Assert.Equal(new(300, 200), cat?.Size);
        Assert.Equal(["cat.png"], m_Web.Asked);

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
        m_Web.Files["heavy.png"] = [.. Png(10, 10), .. new byte[5 << 20]];
        foreach (var name in (string[])["page.png", "huge.png", "heavy.png", "missing.png", "page.png"]) Assert.Null(Get(m_Web.Address + name));
        Assert.Equal(2, m_Web.Asked.Count(name => name == "page.png"));
    }

    [Theory]
    [InlineData("art/avatars/avatar_12_wolf", true)]
    [InlineData("art/../art/avatars/avatar_12_wolf", false)]
    [InlineData("art/nothing", false)]
    [InlineData("file://FOLDER/cat.png", false)]
    [InlineData("", false)]
    public void Picture_addresses_can_name_the_games_own_drawings_but_no_other_local_files(string address, bool isThere)
    {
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
        var picture = DownloadManager.Instance.GetPicture(address);
        Until(() => picture.IsCompleted);
        return picture.Result;
    }
}
