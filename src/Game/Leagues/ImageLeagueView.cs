using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Protocol.Leagues;

namespace Quillfern.Game.Leagues;

/// <summary>The shield of a player's league. It can turn over to show another league.</summary>
public sealed class ImageLeagueView : Node
{
    private const float HALF_TURN = 0.17f;

    /// <summary>Seconds in which the shield brightens, and how much.</summary>
    private const float GLEAM_SECONDS = 1.6f, GLEAM = 0.3f;

    private readonly Image m_Shield, m_Ribbon;
    private readonly Image? m_Gleam;
    private LeaguePlace? m_Place;

    /// <param name="showRank">Whether the ribbon of the rank is shown. Small shields have no room for it.</param>
    /// <param name="gleams">Whether the shield slowly gleams, as for the rank that a player has now.</param>
    public ImageLeagueView(float width, bool showRank = true, bool gleams = false)
    {
        Size = new Vector2(width);
        Add(m_Shield = new Image { Size = new Vector2(width, 0) });
        if (gleams)
        {
            Add(m_Gleam = new Image { Size = new Vector2(width, 0), Light = true, Alpha = 0 });
            m_Gleam.TweenAlpha(GLEAM, GLEAM_SECONDS, Ease.InOutSine).Forever(Rounds.Yoyo);
        }
        Add(m_Ribbon = new Image { Size = new Vector2(width * 0.52f, 0), Y = -width * 0.24f, Active = showRank });
    }

    /// <summary>
    /// Shows a player's league and rank immediately, without turning the shield. Null hides the shield, as on a server without leagues.
    /// </summary>
    public void SetLeague(LeaguePlace? place)
    {
        Tween.Kill(this);
        Scale = Vector2.One;
        Show(place);
    }

    public void TurnTo(LeaguePlace? place)
    {
        if (place == m_Place) return;
        Tween.Kill(this);
        this.TweenScale(new Vector2(0, 1), HALF_TURN, Ease.InQuad).OnComplete(() =>
        {
            Show(place);
            this.TweenScale(1, HALF_TURN, Ease.OutBack);
        });
    }

    private void Show(LeaguePlace? place)
    {
        m_Place = place;
        Active = place is not null;
        if (place is not { } there) return;
        m_Shield.Show(LeagueLook.ShieldOf(there));
        m_Gleam?.Show(LeagueLook.ShieldOf(there));
        var ribbon = LeagueLook.RibbonOf(there);
        m_Ribbon.Picture = ribbon.Length == 0 ? null : Stage.Current.Host.Pictures[ribbon];
    }
}
