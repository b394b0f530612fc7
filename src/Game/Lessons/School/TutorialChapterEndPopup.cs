/*
 * Builds the popup that closes a lesson and offers the ways on from it. Build takes the lesson
 * from the table's Tournament and asks TutorialManager for the one after it, and the answer
 * decides both the last chalk line and what the orange button does. The close button and Dismiss
 * go through LeaveLesson, which may ask first. Repeating, going on and opening the list only swap
 * this popup for another and don't leave the table themselves.
 */
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Poker.Table;
using Quillfern.Game.Poker.View;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Lessons.School;

public sealed record EndOfChapter(PokerGame Game) : IPopupArguments<TutorialChapterEndPopup>;

/// <summary>
/// Shown at the end of a lesson. It leads to the next lesson, to the list of all lessons, to the same lesson again, or away from the table.
/// </summary>
public sealed class TutorialChapterEndPopup : BasePopup<EndOfChapter>
{
    private Tournament Chapter => Arguments.Game.Tournament;

    /// <summary>
    /// Returns true even if the question about leaving is still open. The popup is hidden only when
    /// LeaveLesson calls Hide, so a player who declines stays here.
    /// </summary>
    public override bool Dismiss()
    {
        LeaveLesson.Ask(Hide);
        return true;
    }

    /// <summary>
    /// Set in Build and used again in OnAppeared, so that the mascot slides in once the popup has
    /// appeared.
    /// </summary>
    private Mascot? m_Host;

    protected override Node Build()
    {
        // Null if no lesson follows. The chalk then says that all lessons are learnt, and the
        // orange button passes null to GoTo, which leaves the table.
        var next = TutorialManager.Instance.After(Chapter);
        // The tick is new here, so it waits half a second and then grows from a fifth of its size.
        var drawing = Slate.Drawing(Chapter, isLearnt: true, isNew: true);
        drawing.X = -220;
        var host = m_Host = new Mascot("host", new Vector2(380, 575)) { Position = new Vector2(436, -218), Scale = new Vector2(0.76f) };
        host.Play("cheer");
        var sparks = Celebration.Sparks(new Vector2(760, 380));
        sparks.Position = new Vector2(-196, 110);
        return new PopupPanel(Text.Key("LESSON_LEARNT"), () => LeaveLesson.Ask(Hide))
        {
            Size = new Vector2(1320, 820),
            Y = -10,
            Content =
            {
                new Slate(new Vector2(800, 440))
                {
                    Position = new Vector2(-196, 106),
                    Content =
                    {
                        drawing,
                        Line(Slate.NameOf(Chapter), Slate.Chalk, 42, 100, 64),
                        Line(HowItEnded(), Slate.SoftChalk, 27, 6, 116),
                        Line(next is null
                            ? Text.Key("ALL_LESSONS_LEARNT") : Text.Key("NEXT_TUTORIAL_CHAPTER_X", ("CHAPTER", Slate.NameOf(next))), Slate.Chalk with
                        {
                            Name = "NextChalk",
                            Top = "#FFE08A",
                            Bottom = "#FFD27A",
                        }, 28, -96, 80),
                    },
                },
                new Image("lessons/ledge", 400) { Position = new Vector2(-196, -114) },
                host,
                new RoundButton("ui/btn_round_blue", "icons/refresh", () => GoTo(Chapter), 116) { Name = "RestartButton", Position = new Vector2(-532, -292) },
                new Button("ui/btn_naked", Text.Key("ALL_LESSONS"), ShowAll, 42)
                { Name = "AllLessonsButton", Size = new Vector2(480, 118), Position = new Vector2(-150, -292) },
                new Button("ui/btn_orange", Text.Key(next is null ? "TO_THE_LOBBY" : "NEXT_LESSON"), () => GoTo(next), 46)
                { Name = "NextLessonButton", Size = new Vector2(480, 118), Position = new Vector2(352, -292) },
                sparks,
            },
        };

        // The left edge is fixed at -40, to the right of the drawing at -220. With a width of 390
        // the text ends at 350, within the slate's half width of 400.
        static Label Line(Text text, TextLook look, float type, float y, float height) =>
            new(text, look, type) { Pivot = Anchors.Left, Position = new Vector2(-40, y), Size = new Vector2(390, height), Wraps = true, LineHeight = 1.35f };
    }

    /// <summary>
    /// Says what the player has won, and with which hand if it was shown. Empty if the connection was lost, so that this table hasn't seen the
    /// hand.
    /// </summary>
    private Text HowItEnded()
    {
        if (Arguments.Game.Table.LastHand is not { } last) return default;
        // Divisions list winners only, so a player who isn't among them has lost the hand.
        if (last.Winners.FirstOrDefault(static winner => winner.Player is { IsClientUser: true }) is not { } won)
            return Text.Key("LESSON_LOST");
        var amount = ("AMOUNT", Amounts.Written(won.Amount));
        // An empty HandType means that the cards weren't shown, so only the amount is named. With
        // "flush" and its five cards, the hand is named too.
        return won.HandType.Length == 0
            ? Text.Key("LESSON_WON_UNSHOWN", amount)
            : Text.Key("LESSON_WON_WITH", amount, ("HAND", BestHand.ShownNameOf(won.HandType, won.Best)));
    }

    protected override void OnAppeared() => m_Host?.SlideIn();

    /// <summary>
    /// Also serves the restart button, which passes the current lesson. Either way the player sees
    /// the overview first, and the lesson begins only from there.
    /// </summary>
    private void GoTo(Tournament? chapter)
    {
        if (chapter is null) Leave();
        else
        {
            Hide();
            PopupManager.Instance.Show(new ChapterOverview(chapter));
        }
    }

    private void ShowAll()
    {
        Hide();
        PopupManager.Instance.Show<TutorialChapterSelectorPopup>();
    }

    /// <summary>
    /// Leaves without the question that LeaveLesson would ask. The game is read before Hide, so the
    /// request doesn't depend on the arguments of a hidden popup.
    /// </summary>
    private void Leave()
    {
        var game = Arguments.Game;
        Hide();
        game.RequestLeave();
    }
}
