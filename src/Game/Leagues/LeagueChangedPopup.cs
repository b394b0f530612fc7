using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Hud;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Leagues;

namespace Quillfern.Game.Leagues;

public sealed record LeagueChange(LeagueUpdateData Update) : IPopupArguments<LeagueChangedPopup>;

/// <summary>Shows in the lobby that the player has risen or fallen to another rank, and which perks that changes.</summary>
public sealed class LeagueChangedPopup : BasePopup<LeagueChange>
{
    private const float POP_SECONDS = 0.33f;
    private const float LANDS_AFTER = 0.5f, SHAKE = 25;

    /// <summary>Seconds after which the new rank appears beside the old one, and with it the perks. Until then, only the title is read.</summary>
    private const float RANK_AFTER = 0.4f;

    /// <summary>Seconds from the new rank to the buttons.</summary>
    private const float BUTTONS_AFTER = 0.3f;

    private Node? m_Group;
    private Node? m_Title, m_Arrow, m_Shield, m_Words, m_Buttons;
    private Row m_Perks = new();

    public override PopupKind Kind => PopupKind.Scene;
    public override float Dims => 0.9f;

    private LeagueUpdateData Update => Arguments.Update;

    protected override Node Build()
    {
        var isUp = Update.Promoted;
        var before = new ImageLeagueView(210, showRank: false) { Position = new Vector2(-330, 150), Alpha = 0.55f, Grey = 0.3f };
        before.SetLeague(Update.Before);
        var now = new ImageLeagueView(isUp ? 480 : 400) { Y = 190 };
        now.SetLeague(Update.Now);
        m_Shield = now;
        var info = !isUp ? "LEAGUE_DOWN_INFO" : LeagueManager.Instance.Data.IsTop(Update.Now) ? "LEAGUE_TOP_INFO" : "LEAGUE_UP_INFO";
        m_Words = new Node
        {
            Y = -52,
            Content =
            {
                new Label(LeagueChangedOverlayPopup.NameOf(Update), TextLook.Hero, 84) { Name = "League", MaxWidth = 1400 },
                new Label(Text.Key(info), TextLook.Light, 28) { Y = -70, MaxWidth = 1400 },
            },
        };
        m_Buttons = new Node
        {
            Y = -420,
            Content =
            {
                new Button("ui/btn_orange", Text.Key(isUp ? "ONWARD" : "UP_AGAIN"), Hide, 48)
                { Name = "OnwardButton", IsArmed = true, Size = new Vector2(400, 120) },
                new RoundButton("ui/btn_round_blue", "icons/league", ShowLadder, 112) { Name = "ToLeaguesButton", X = 290 },
            },
        };
        m_Title = new Label(LeagueChangedOverlayPopup.TitleOf(Update), TextLook.Title, 54) { Name = "Title", Y = 474, MaxWidth = 1200 };
        m_Arrow = new Image("icons/arrow_right", 110) { Position = new Vector2(-208, 150), Tint = LeagueChangedOverlayPopup.ColourOf(Update) };
        m_Perks = new Row { Spacing = 16, Y = -250 };
        foreach (var (icon, name, old, other, isNew) in PerksOf(Update)) m_Perks.Add(Perk(icon, name, old, other, isNew));
        m_Group = new Node
        {
            Name = "Scene",
            Content =
            {
                new Image("fx/glow", 1500) { Y = 150, Tint = isUp ? "#FFC65A" : "#6FAEE8", Alpha = isUp ? 0.42f : 0.25f, Light = true },
                new TurningRays(1500) { Y = 150, Alpha = 0.5f, Active = isUp },
                before,
                m_Arrow,
                now,
                m_Title,
                m_Words,
                m_Perks,
                m_Buttons,
            },
        };
        if (isUp) m_Group.Add(Celebration.Sparks(new Vector2(780, 460)));
        return new Node { Stretch = 0, Content = { isUp ? Celebration.Rain() : new Node(), m_Group } };
    }

    protected override void ReadOn() => Hide();

    protected override void Arrange() => m_Group?.Scale = new Vector2(WindowShape.Grown);

    /// <summary>Prepares all pictures in the order in which they appear, so that none comes late.</summary>
    protected override void OnShown() => _ = Stage.Current.Host.Prepare([.. Find<Image>().Select(static image => image.Picture?.Name).OfType<string>()]);

    protected override void OnAppeared()
    {
        Pop(m_Title, POP_SECONDS, 0);
        foreach (var part in (Node?[])[m_Arrow, m_Words, m_Perks]) Pop(part, LANDS_AFTER, RANK_AFTER);
        Pop(m_Shield, LANDS_AFTER, RANK_AFTER)?
            .OnStart(() => SoundManager.Instance.PlaySound(Update.Promoted ? SoundNames.LEVEL_UP : SoundNames.LEAGUE_DEMOTED))
            .OnComplete(ShakeLobby);
        Pop(m_Buttons, POP_SECONDS, RANK_AFTER + BUTTONS_AFTER);
    }

    /// <summary>Shakes the popup and the lobby when the shield of a higher rank lands, unless the player has already gone on.</summary>
    private void ShakeLobby()
    {
        if (!IsOpen || !Update.Promoted) return;
        foreach (var part in (Node?[])[m_Group, .. Stage.Current.Root.Find<LobbyHud>(), .. Stage.Current.Root.Find<Village>()])
            part?.TweenShake(0, SHAKE, 0, POP_SECONDS);
    }

    /// <summary>Hides a part, and lets it grow to its size after a delay.</summary>
    internal static Tween? Pop(Node? part, float seconds, float delay)
    {
        part?.Scale = Vector2.Zero;
        return part?.TweenScale(1, seconds, Ease.OutBack).Delay(delay);
    }

    /// <summary>Returns all perks: icon and name, the value before and the value now, and whether the change of rank changes it.</summary>
    internal static IEnumerable<(string Icon, Text Name, Text Before, Text Now, bool IsNew)> PerksOf(LeagueUpdateData change) =>
        from kind in LeaguePerks.Kinds
        let before = RankOf(change.Before)
        let now = RankOf(change.Now)
        select (kind.Icon, kind.Name, LeaguePerks.Instance.TextAt(kind.Type, before), LeaguePerks.Instance.TextAt(kind.Type, now),
            LeaguePerks.Instance.ValueAt(kind.Type, before) != LeaguePerks.Instance.ValueAt(kind.Type, now));

    private void ShowLadder()
    {
        Hide();
        PopupManager.Instance.Show<LeaguePopup>();
    }

    /// <summary>Returns the rank at a place. Null for unranked players, who have no perks.</summary>
    private static League? RankOf(LeaguePlace place) => place.IsUnranked ? null : LeagueManager.Instance.Data.Find(place);

    private Frame Perk(string icon, Text name, Text before, Text now, bool isNew) => new("ui/frame_panel")
    {
        Alpha = isNew ? 1 : 0.6f,
        Size = new Vector2(236, 178),
        Content =
        {
            new Image(icon, 64) { Y = 48 },
            new Label(name, TextLook.Light, 21)
            { Y = -12, Size = new Vector2(212, 50), Align = Anchors.Centre, Wraps = true, PrefersOneLine = true, LineHeight = 1.05f },
            new Row
            {
                Spacing = 6,
                Y = -58,
                Content =
                {
                    new Label(before, TextLook.Soft, 20) { Alpha = 0.75f, MaxWidth = 90, Active = isNew },
                    new Image("icons/arrow_right", 26) { Tint = LeagueChangedOverlayPopup.ColourOf(Update), Active = isNew },
                    new Label(now, Update.Promoted && isNew ? TextLook.Gold : TextLook.Plain, 27) { MaxWidth = 104 },
                },
            },
        },
    };
}
