using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Input;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Community;
using Quillfern.Protocol.Lobby;

namespace Quillfern.Game.Community;

/// <summary>
/// Shows how many club points a win at this table earns. Appears where the player chooses a game or a table. A press explains the points.
/// </summary>
internal sealed class ClubPointsMark : Node
{
    private const float STAYS = 3;

    private readonly Tournament m_Table;
    private readonly Label m_Points = new("", TextLook.Gold, 24);
    private readonly TipBalloon m_Balloon = new() { Name = "ClubPointsBalloon", Layer = UiLayers.Hud, Y = 18 };
    private readonly Node m_Shown;
    private string m_Amount = "";

    public ClubPointsMark(Tournament table)
    {
        m_Table = table;
        Add(m_Shown = new Node
        {
            Content =
            {
                new Frame("ui/label")
                {
                    Name = "ClubPointsMark",
                    Size = new Vector2(94, 44),
                    Content = { new Row { Spacing = 6, Content = { new Image("icons/club", 34), m_Points } } },
                    With = { new PointerEvents { Clicked = _ => Explain() } },
                },
                m_Balloon,
            },
        });
    }

    protected override void OnEnable()
    {
        Hear(CommunityEvents.OnCommunityChallengeProgressUpdated, Refresh);
        Hear(PopupEvents.OnPopupOpened, Hide);
        Refresh();
    }

    private void Refresh()
    {
        var fair = CommunityChallengeManager.Instance.CurrentChallenge;
        // Without a fair, the player has no club.
        m_Amount = fair is null ? "" : fair.PointsForWin > 0 ? fair.PointsForWin.ToString(CultureInfo.InvariantCulture) : PointsOf(m_Table.Template);
        m_Shown.Active = m_Amount.Length > 0 && DataPairManager.Instance.GetBool(CommunitySettings.SHOWS_POINTS);
        m_Points.Text = $"+{m_Amount}";
    }

    /// <summary>Returns the points that the server has set for a table. Other servers send them only there.</summary>
    private static string PointsOf(TournamentTemplate table) =>
        table.ClubPointsLabel.Length > 0 ? table.ClubPoints.Replace("\\", "").TrimStart('+') : "";

    private void Explain() => m_Balloon.Show(Text.Key("TOURNAMENT_CP_INFO_BALLOON", ("AMOUNT", m_Amount)), displayTime: STAYS);

    private void Hide(BasePopup popup) => m_Balloon.Hide();
}
