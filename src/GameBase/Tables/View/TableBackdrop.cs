using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Loading.View;
using Quillfern.GameBase.Net.Pictures;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Lobby;

namespace Quillfern.GameBase.Tables.View;

/// <summary>The garden around the table, with pots, a lantern and fireflies. It can be darkened for decisive hands.</summary>
public sealed class TableBackdrop : Node
{
    private const float DUSK = 0.45f;

    /// <summary>How strongly an event's colour lies over the upper edge of the garden. Towards the lower edge it fades.</summary>
    private const float EVENING = 0.3f;

    /// <summary>The height of the lanterns' drawing, as a share of the garden's.</summary>
    private const float LANTERNS = 0.2f;

    private readonly Image m_Garden = new(Garden) { Anchor = Anchors.Top };
    private readonly Shade m_Dusk = new("#0B1526") { Stretch = 0, Alpha = 0 };

    private readonly Fireflies m_Flies = new() { Stretch = 0 };
    private readonly Image m_Edge = new() { Anchor = Anchors.Top };
    private Image? m_Lanterns;

    public TableBackdrop()
    {
        Stretch = 0;
        Add(m_Garden);
        Add(new Image(Corner) { Anchor = Anchors.BottomLeft, Pivot = Anchors.BottomLeft });
        Add(new Image(Corner) { Anchor = Anchors.BottomRight, Pivot = Anchors.BottomLeft, Scale = new Vector2(-1, 1) });
        Add(new Image("scenes/garden_lantern") { Anchor = Anchors.BottomLeft, Pivot = Anchors.Centre, Position = new Vector2(352, 90) });
        Add(m_Flies);
        Add(m_Dusk);
    }

    /// <summary>The names of the large picture and of the one in both lower corners.</summary>
    internal static string Garden => LoadingScreen.Today.Garden;
    internal static string Corner => LoadingScreen.Today.IsSnowy ? "vault/winter_corner" : "scenes/garden_pot";

    /// <summary>Gives the evening light and the fireflies the colours of an event, and adds paper lanterns.</summary>
    public void Dress(TableLook look)
    {
        if (look.Glow is { } colour) Insert(1, m_Lanterns = new Image("scenes/garden_lights") { Anchor = Anchors.Top, Tint = colour });
        if (look.Lights.Count > 0) m_Flies.Lights = look.Lights;
        if (look.Evening is { } evening) Insert(1, new Shade(evening.Fade(EVENING), evening.Fade(0)) { Stretch = 0 });
    }

    /// <summary>
    /// Puts the pictures that the server names into the garden around a poker table. A picture that can't be loaded is left out.
    /// </summary>
    public void Decorate(TournamentVisuals look)
    {
        if (look.TournamentSpecial) Hang(look.GardenUrl, new Image { Stretch = 0, Scaling = Scaling.Cover });
        Hang(look.GardenEdgeUrl, m_Edge);
        Hang(look.GardenCornerUrl, new Image { Anchor = Anchors.TopLeft });
        Hang(look.GardenCornerUrl, new Image { Anchor = Anchors.TopRight, Pivot = Anchors.TopLeft, Scale = new Vector2(-1, 1) });
    }

    private async void Hang(string address, Image place)
    {
        if (address.Length == 0 || await DownloadManager.Instance.GetPicture(address) is not { } picture || IsDestroyed) return;
        place.Picture = picture;
        Insert(m_Flies.ChildIndex, place);
    }

    protected override bool Arranges => true;

    /// <summary>Lets the garden cover the window. Its upper edge, with the lights, always stays visible.</summary>
    protected override void Arrange()
    {
        m_Garden.Size = Screen.Design * Math.Max(Extent.X / Screen.Design.X, Extent.Y / Screen.Design.Y);
        m_Lanterns?.Size = m_Garden.Size * new Vector2(1, LANTERNS);
        m_Edge.Size = new Vector2(Extent.X, 0);
    }

    /// <summary>Darkens the garden, so that the cards stand out, or lights it up again.</summary>
    public void Darken(bool dark, bool instant) => m_Dusk.TweenAlpha(dark ? DUSK : 0, instant ? 0 : 0.6f, Ease.InOutSine).Replacing();
}
