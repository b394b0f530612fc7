using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boosters;
using Quillfern.Game.Leagues.Challenge;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Leagues;

/// <summary>The player's league under the counters, with the progress to the next rank.</summary>
public sealed class LeagueHUDButton : BaseHUDButton
{
    private static readonly Colour m_Unranked = "#A3A3A3";

    private readonly ImageLeagueView m_Shield = new(66, showRank: false);
    private readonly ProgressBar m_Bar = new(150, 22) { FillPicture = "ui/progress_fill_plain", Position = new Vector2(111, -4), ShowsText = false };
    private readonly Label m_Name =
        new("", TextLook.Light, 20) { Name = "LeagueName", Pivot = Anchors.Left, Wraps = true, PrefersOneLine = true, LineHeight = 1.05f };
    private readonly TitleLoop m_Title;

    /// <summary>Shown instead of shield and bar to players who haven't played for ten days.</summary>
    private readonly Image m_Idle = new("icons/league", 62);

    /// <summary>
    /// The alert, below the shield. Above it, the tab of the chips' counter could cover the alert or be covered by it. Further to the left is
    /// the player's experience.
    /// </summary>
    private readonly Node m_Alert = new Frame("ui/badge")
    { Size = new Vector2(38), Position = new Vector2(-14, -30), Content = { new Label("!", TextLook.Light, 22) { Y = 1 } } };

    public LeagueHUDButton()
    {
        Name = "LeagueButton";
        Face.Add(m_Bar);
        Face.Add(m_Shield);
        Face.Add(m_Idle);
        Face.Add(m_Title = new TitleLoop(m_Name) { Title = Text.Key("LEAGUE") });
        Face.Add(m_Alert);
        var booster = BoosterClock.OfLeague();
        booster.Position = new Vector2(56, -34);
        Face.Add(booster);
    }

    /// <summary>The shield, the bar and the words beside it, whose length changes.</summary>
    protected override Box Outline => new(-36, -34, 36 + m_Name.X + m_Name.Extent.X, 68);

    protected override void OnEnable()
    {
        Hear(LeagueEvents.OnLeagueUpdated, Refresh);
        Hear(LeagueEvents.OnLeagueChallengeProgressUpdated, RefreshAlert);
        Refresh(null);
    }

    protected override void OnClick() => PopupManager.Instance.Show<LeaguePopup>();

    private void Refresh(LeagueUpdateData? update)
    {
        var data = LeagueManager.Instance.Data;
        if (!LeagueManager.Instance.LeaguesAvailable)
        {
            Hide();
            return;
        }
        var isIdle = LeagueManager.Instance.IsInactive;
        m_Shield.SetLeague(isIdle ? null : data.Place);
        (m_Idle.Active, m_Bar.Active) = (isIdle, !isIdle);
        var league = data.Place.IsUnranked ? null : data.Current;
        m_Bar.SetProgress(data.Progress.Done, data.Progress.Needed);
        // The notch marks the checkpoint. A player who has reached it can't fall back this week. Nobody falls from the lowest rank.
        m_Bar.Notch = LeagueManager.Instance.IsLowest ? 0 : (league?.checkpointPoints ?? 0) / (float)Math.Max(1, data.Progress.Needed);
        var colour = league is null ? m_Unranked : LeagueLook.LightOf(league);
        m_Bar.FillTint = colour;
        m_Title.OwnLook = TextLook.Light with { Name = $"League{colour}", Top = colour, Bottom = colour };
        m_Title.Own = isIdle ? default
            : league is not null ? LeagueLook.RankName(league)
            : Text.Key(data.HasFallen ? "BACK_TO_YOUR_RANK" : "FIRST_HANDS");
        // Letters that hang from the window's upper edge begin to the right of two short lines.
        (m_Name.Position, m_Name.MaxWidth) = isIdle ? (new Vector2(44, -4), 300) : (new Vector2(196, -4), league is null ? 122 : 150);
        RefreshAlert();
    }

    /// <summary>Shows the alert if a full chest waits, or the player hasn't played for ten days.</summary>
    private void RefreshAlert() => m_Alert.Active = LeagueChallenge.Instance.IsClaimable || LeagueManager.Instance.IsInactive;
}
