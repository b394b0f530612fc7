/*
 * Shows the lessons side by side on a slate, with a mascot whose balloon tells how many are
 * learnt. Build asks TutorialManager for the lessons and the player's progress, and Column makes
 * the drawing, texts and button of each. A button opens the lesson's overview while this list
 * stays open, and the overview relies on that when it is closed.
 */
using System.Globalization;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Lessons.School;

/// <summary>All lessons on one slate. The button of the next lesson to learn is highlighted.</summary>
public sealed class TutorialChapterSelectorPopup : BasePopup
{
    /// <summary>
    /// From the centre of one column to the next. It leaves a gap between names, which are at most
    /// 324 wide.
    /// </summary>
    private const float DISTANCE = 352;

    private static TutorialManager School => TutorialManager.Instance;

    /// <summary>
    /// The list can also be opened from the end of a lesson, so closing it may mean leaving that
    /// table.
    /// </summary>
    public override bool Dismiss()
    {
        LeaveLesson.Ask(Hide);
        return true;
    }

    protected override Node Build()
    {
        var chapters = School.Chapters;
        // The number becomes part of the text key for the balloon, so each possible count,
        // including zero, needs a text of its own.
        var learnt = chapters.Count(School.HasLearnt);
        // The first lesson not yet learnt, even if later ones are. Null if none is left, and then
        // no button is highlighted and the mascot cheers.
        var next = chapters.FirstOrDefault(static chapter => !School.HasLearnt(chapter));
        var slate = new Slate(new Vector2(1130, 700)) { Position = new Vector2(-136, -6) };
        // Centres the row around zero: three lessons stand at -352, 0 and 352, and two at -176 and
        // 176. Dividing by 2f keeps the half step that whole numbers would lose.
        foreach (var (i, chapter) in chapters.Index()) slate.Add(Column(chapter, i, (i - (chapters.Count - 1) / 2f) * DISTANCE, chapter == next));
        var host = new Mascot("host", new Vector2(380, 575)) { Position = new Vector2(592, -418), Scale = new Vector2(0.78f), With = { new GivesWay("host") } };
        host.Play(next is null ? "cheer" : "explain");
        return new PopupPanel(Text.Key("POKER_LESSONS"), () => LeaveLesson.Ask(Hide))
        {
            Size = new Vector2(1500, 900),
            Y = -12,
            Content =
            {
                slate,
                new Image("lessons/ledge", 440) { Position = new Vector2(-136, -360) },
                host,
                new Frame("ui/balloon")
                {
                    Size = new Vector2(250, 130),
                    Position = new Vector2(584, 202),
                    Content =
                    {
                        new Label(Text.Key("LESSONS_LEARNT_" + learnt.ToString(CultureInfo.InvariantCulture)), TextLook.DarkBold, 28)
                        { Wraps = true, LineHeight = 1.3f, Size = new Vector2(222, 116) },
                    },
                },
                new Image("ui/balloon_tail", 48) { Position = new Vector2(560, 126) },
            },
        };
    }

    /// <summary>
    /// The index only names the button, counting from 1, while the number in the title comes from
    /// Slate. Being next decides the button's look and type size, and being learnt decides its
    /// words.
    /// </summary>
    private Node Column(Tournament chapter, int index, float x, bool isNext)
    {
        var isLearnt = School.HasLearnt(chapter);
        var drawing = Slate.Drawing(chapter, isLearnt);
        drawing.Y = 164;
        return new Node
        {
            X = x,
            Content =
            {
                drawing,
                new Label(Slate.NumberedNameOf(chapter), Slate.Chalk, 32) { Y = -14, MaxWidth = 324 },
                new Label(Text.Key(chapter.Template.PokerTutorial?.Desc1LanguageKey ?? ""), Slate.SoftChalk, 24)
                {
                    Pivot = Anchors.Top,
                    Y = -44,
                    Size = new Vector2(316, 124),
                    Wraps = true,
                    LineHeight = 1.35f,
                },
                new Button(isNext ? "ui/btn_orange" : "ui/btn_naked", Text.Key(isLearnt ? "LEARN_AGAIN" : "BEGIN_LESSON"), () =>
                    Open(chapter), isNext ? 40 : 36)
                {
                    Name = $"Lesson{index + 1}",
                    Size = new Vector2(260, 104),
                    Y = -226,
                },
            },
        };
    }

    private static void Open(Tournament chapter) => PopupManager.Instance.Show(new ChapterOverview(chapter));
}
