using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Table;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Tips;

/// <summary>A saucer on the rail beside the dealer, with a button to tip her. Her answer appears above it.</summary>
internal sealed class TipSaucer : Node, IUpdate
{
    private const float TIP_THE_DEALER_COOLDOWN = 2;

    /// <summary>Seconds after which the player can give another tip even if the answer to the last one is missing.</summary>
    private const float LONGEST_WAIT = 10;

    private const float BALLOON_SECONDS = 6;

    private readonly PokerGame m_Game;

    /// <summary>The player can only tip with more chips than this.</summary>
    private readonly double m_Least;
    private readonly RoundButton m_Button;
    private readonly TipBalloon m_Words = new() { Position = new Vector2(104, 44), MaxWidth = 480 };
    private double m_FreeAt, m_AnsweredBy;

    public TipSaucer(PokerGame game)
    {
        m_Game = game;
        m_Least = 0.01 * game.Tournament.Template.MinTipTheDealerBuyInPercentage * game.Tournament.Template.MinBuyInValue;
        m_Button = new RoundButton("ui/btn_round_blue", "icons/chips", Press, 68) { Name = "TipButton", Position = new Vector2(144, -24) };
        Add(m_Button);
        Add(m_Words);
    }

    /// <summary>Unlocks the button when the player has seen what became of their tip.</summary>
    public void EndWait() => m_AnsweredBy = 0;

    public void Say(Text thanks) => m_Words.Show(thanks, m_Words.Hide, displayTime: BALLOON_SECONDS);

    public void Update()
    {
        var user = m_Game.Table.Seats.User;
        m_Button.Active = user is not null;
        var isFree = user?.UserChips > m_Least && Stage.Current.Time.Real >= Math.Max(m_FreeAt, m_AnsweredBy);
        if (m_Button.Interactable != isFree) m_Button.Interactable = isFree;
    }

    private void Press() => DealerTips.Offer(m_Game, Lock);

    /// <summary>
    /// Locks the button for a moment, and then until the answer is shown. During a showdown, that takes several seconds, and the player would
    /// pay again.
    /// </summary>
    private void Lock()
    {
        var now = Stage.Current.Time.Real;
        (m_FreeAt, m_AnsweredBy) = (now + TIP_THE_DEALER_COOLDOWN, now + LONGEST_WAIT);
    }
}
