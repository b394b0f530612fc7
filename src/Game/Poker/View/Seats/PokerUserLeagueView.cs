using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Sounds;
using Quillfern.Game.Leagues;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Poker.View;

/// <summary>
/// What a hand has brought for the own player's league: a thin bar under his seat grows and goes again. One that gets full brings him to
/// the next rank.
/// </summary>
public sealed class PokerUserLeagueView : Node
{
    /// <summary>The stars of the experience have the place first.</summary>
    private const float AFTER_EXPERIENCE = 3.4f;

    private const float FADE = 0.15f, GROWTH = 0.75f, FLASH = 0.25f, STAYS = 1.2f;

    private readonly Action<string> m_PlaySound;
    private readonly Action<LeagueUpdateData> m_Moved;
    private readonly ProgressBar m_Bar = new(188, 20) { FillPicture = "ui/progress_fill_ink", ShowsText = false };
    private readonly Shade m_Flash = new("#FFFFFF") { Size = new Vector2(180, 12), Alpha = 0 };
    private readonly Label m_Words = new("", TextLook.Light, 22) { Name = "LeagueGain", Pivot = new Vector2(1, 0.5f), X = -106 };
    private readonly Queue<LeagueUpdateData> m_Waiting = [];
    private bool m_IsBusy;

    /// <param name="moved">Called when the bar has shown that he stands elsewhere.</param>
    public PokerUserLeagueView(Action<string> playSound, Action<LeagueUpdateData> moved)
    {
        (m_PlaySound, m_Moved, Alpha) = (playSound, moved, 0);
        Add(m_Bar);
        Add(m_Flash);
        Add(m_Words);
    }

    public void Show(LeagueUpdateData update)
    {
        m_Waiting.Enqueue(update);
        if (!m_IsBusy) ShowAll();
    }

    private async void ShowAll()
    {
        m_IsBusy = true;
        while (m_Waiting.TryDequeue(out var update))
        {
            if (!await Wait(AFTER_EXPERIENCE) || !await ShowGain(update)) return;
            if (update.HasMoved && !await Move(update)) return;
            if (!await Wait(STAYS)) return;
            this.TweenAlpha(0, FADE, Ease.Linear);
        }
        m_IsBusy = false;
    }

    /// <summary>False when the table was closed meanwhile.</summary>
    private async Task<bool> ShowGain(LeagueUpdateData update)
    {
        var (from, to) = (update.From, update.Promoted ? update.From.Needed : update.Demoted ? update.From.Done : update.To.Done);
        m_Words.Text = update.AddedHandsPlayed > 0
            ? Text.Key("HAND_X_OF_Y", ("HAND", Written(to)), ("HANDS", Written(from.Needed)))
            : Text.Marked($"+{Written(update.AddedPoints)} <sprite=\"lp_icon\" index=0>");
        m_Bar.SetProgress(from.Done, from.Needed);
        this.TweenAlpha(1, FADE, Ease.Linear);
        m_PlaySound(SoundNames.STARS_FLY);
        Grow(from.Done, to, from.Needed);
        return await Wait(GROWTH);
    }

    private async Task<bool> Move(LeagueUpdateData update)
    {
        m_Flash.TweenAlpha(1, FLASH, Ease.InQuad);
        if (!await Wait(FLASH)) return false;
        m_PlaySound(update.Promoted ? SoundNames.LEAGUE_PROMOTED : SoundNames.LEAGUE_DEMOTED);
        m_Moved(update);
        m_Words.Text = "";
        m_Flash.TweenAlpha(0, FLASH, Ease.OutQuad);
        m_Bar.SetProgress(0, update.To.Needed);
        Grow(0, update.To.Done, update.To.Needed);
        return await Wait(GROWTH);
    }

    private void Grow(long from, long to, long needed) =>
        Tween.Between(0f, 1f, GROWTH, part => m_Bar.SetProgress(from + (long)((to - from) * part), needed), Ease.InOutCirc).Of(this);

    private Task<bool> Wait(float seconds) => Waits.WaitForSeconds(seconds, DestroyToken);
    private static string Written(long amount) => amount.ToString(CultureInfo.InvariantCulture);
}
