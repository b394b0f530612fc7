using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Protocol.Missions;

namespace Quillfern.Game.Missions;

/// <summary>Tells on the card or button of a game that a hunt or a mania takes place there. A hunt comes first.</summary>
internal sealed class MissionUIHandler : Node
{
    /// <summary>How hunts and manias name the games.</summary>
    private static readonly Dictionary<TournamentType, (string Hunt, string Mania)> m_Games = new()
    {
        [TournamentType.CashGame] = ("CASH_GAME", MissionGroup.SHOW_CASH_GAME),
        [TournamentType.SitNGo] = ("SIT_N_GO", "show_sit_and_go"),
        [TournamentType.SpinAndPlay] = ("SPIN_AND_PLAY", "show_spin_and_play"),
        [TournamentType.Blackjack] = ("BLACKJACK", MissionGroup.SHOW_BLACKJACK),
    };

    private readonly TournamentType m_Game;
    private readonly Image m_Mark = new() { Size = new Vector2(84) };
    private readonly Node m_Shown;

    public MissionUIHandler(TournamentType game)
    {
        m_Game = game;
        Add(m_Shown = new Node { Name = "MissionMark", Content = { new Image("fx/glow", 190) { Light = true, Tint = "#FFE3A0B0" }, m_Mark } });
    }

    protected override void OnEnable()
    {
        MissionEvents.OnListsChanged += Follow;
        Follow();
    }

    protected override void OnDisable() => MissionEvents.OnListsChanged -= Follow;

    private void Follow()
    {
        var picture = PictureOf(m_Game);
        m_Shown.Active = picture is not null;
        if (picture is not null) m_Mark.Show(picture);
    }

    private static string? PictureOf(TournamentType game)
    {
        if (!MansionHunts.HasInstance || !ManiaMissions.HasInstance || !m_Games.TryGetValue(game, out var names)) return null;
        var hunt = MansionHunts.Instance.Controllers.FirstOrDefault(hunt => hunt is { IsShown: true, HasEnded: false } && hunt.GameEvent.Data.EventTitleLanguageKey == names.Hunt);
        if (hunt is not null) return hunt.PointsIcon;
        return ManiaMissions.Instance.Controllers.Any(mania => mania.IsShown && mania.Group.ActionFunction == names.Mania) ? "missions/mirror_ball" : null;
    }
}
