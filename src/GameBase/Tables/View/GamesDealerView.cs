using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Puppets;
using Quillfern.GameBase.Core.Sounds;

namespace Quillfern.GameBase.Tables.View;

/// <summary>The dealer: how she moves her hands and face, and where she looks.</summary>
/// <param name="skins">The names of her dress and of her cards' backs.</param>
/// <param name="playSound">Plays a sound by name, if her table is on the screen.</param>
public sealed class GamesDealerView(string[] skins, Action<string> playSound)
{
    /// <summary>Seconds from the start of dealing until the first card leaves her hand, and from one card to the next.</summary>
    public const float FIRST_CARD = 0.283f, NEXT_CARD = 0.1167f;

    /// <summary>
    /// Seconds from the start of the flop until its first card leaves the dealer's hand, from one card to the next, and from the start until
    /// the dealer turns the cards.
    /// </summary>
    public const float FLOP_CARD = 0.1f, NEXT_FLOP_CARD = 0.15f, FLOP_TURN = 1.05f;

    /// <summary>Seconds until a single card leaves the dealer's hand.</summary>
    public const float ONE_CARD = 0.3f;

    /// <summary>Seconds from the start of the shuffle until the cards spring.</summary>
    private const float SPRING = 0.25f;

    private const float MOST = 0.175f;
    private const float EYES = 305.1f;
    private const string REST = "idle_body";

    private bool m_TakesBets;

    /// <summary>The picture of the dealer behind the rail. Its <see cref="PuppetView.Front"/>, with her paws, belongs in front of the rail.</summary>
    public PuppetView View { get; } = MakeView(skins);

    /// <summary>The position of her hand on the canvas, to which cards return. At poker, they also start there.</summary>
    public Vector2 Hand => View.PointInWorld("hand");

    private Vector2 Looking
    {
        get => new(View.Puppet["side"], View.Puppet["down"]);
        set => (View.Puppet["side"], View.Puppet["down"]) = (value.X, value.Y);
    }

    /// <summary>
    /// Turns the dealer's face to a position relative to the table's middle. For the middle itself, she looks straight ahead.
    /// </summary>
    public void LookAt(Vector2 place, float seconds = 0.2f)
    {
        var to = place == Vector2.Zero ? Vector2.Zero : new Vector2(Math.Clamp(place.X, -MOST, MOST), Math.Clamp(EYES - place.Y, 0, MOST));
        Tween.To(this, static dealer => dealer.Looking, static (dealer, at) => dealer.Looking = at, to, seconds, Ease.InOutCubic)
            .Replacing();
    }

    public void Shuffle()
    {
        Play("deal_start", "spring_shuffle", "deal_end", REST);
        // At a table out of sight, the dealer isn't heard.
        if (View.IsEnabled) View.DelayedAction(() => playSound(SoundNames.DEALER_SPRING_SHUFFLE), SPRING);
    }

    public void StartDealing() => Play("deal_start", "deal_fast");
    public void EndDealing() => Play("deal_end", REST);
    public void LayFlop() => Play("flop_total2", "deal_end", REST);

    public void LayCard()
    {
        Play("deal_start");
        View.Puppet.Queue("deal", loop: false);
        View.Puppet.Queue("deal_end");
        View.Puppet.Queue(REST);
    }

    /// <summary>Lets the dealer invite bets with her paws until <see cref="StopTakingBets"/>.</summary>
    public void TakeBets()
    {
        m_TakesBets = true;
        Play("bet_intro_blackjack", "bet_idle_blackjack");
    }

    /// <summary>Lets the dealer rest her paws. Does nothing if she isn't inviting bets.</summary>
    public void StopTakingBets()
    {
        if (!m_TakesBets) return;
        m_TakesBets = false;
        Play("bet_outro_blackjack", REST);
    }

    /// <summary>Deals one card after the other from the shoe until <see cref="EndDealing"/>.</summary>
    public void DealFromShoe() => Play("deal_start", "deal");

    public void PayChips() => Play("deal_start_chip_blackjack", "deal_chip_blackjack");
    public void StopPaying() => Play("deal_end_chip_blackjack", REST);

    /// <summary>Lets the dealer smile or laugh with the winner. Half of the time, she also claps.</summary>
    public void React()
    {
        var laughs = Random.Shared.Next(2) == 0;
        View.Puppet.Play($"reaction_{(laughs ? "laugh" : "smile")}_total_long");
        playSound(laughs ? SoundNames.DEALER_LAUGH : SoundNames.DEALER_GIGGLE);
        if (Random.Shared.Next(2) == 0) Clap();
    }

    public void Clap()
    {
        Play("clap", REST);
        playSound(SoundNames.DEALER_CLAP);
    }

    /// <summary>Moves her mouth, while her words appear in a balloon.</summary>
    public void Talk() => View.Puppet.Play("talk_short");

    /// <summary>Looks at the player at this position and thanks them for a tip.</summary>
    public void Thank(Vector2 place)
    {
        LookAt(place, 0.5f);
        Play("tip_1", REST);
    }

    private static PuppetView MakeView(string[] skins)
    {
        var view = new PuppetView("dealer");
        view.Puppet.Dress(skins);
        foreach (var idle in (string[])[REST, "idle_head", "idle_accessoires"]) view.Puppet.Play(idle);
        return view;
    }

    private void Play(params ReadOnlySpan<string> movements)
    {
        View.Puppet.Play(movements[0]);
        foreach (var next in movements[1..]) View.Puppet.Queue(next);
    }
}
