/*
 * Introduces one lesson on a slate and starts it on request. It can be opened from the list of
 * lessons, which stays open beneath it, or from the end of another lesson, whose popup is hidden
 * first. Close tells these cases apart by whether the list is open, and Play clears both popups
 * before TutorialManager begins the lesson.
 */
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Lessons.School;

public sealed record ChapterOverview(Tournament Chapter) : IPopupArguments<TutorialChapterOverviewPopup>;

/// <summary>Says what a lesson is about, and leads to its table.</summary>
public sealed class TutorialChapterOverviewPopup : BasePopup<ChapterOverview>
{
    private Mascot? m_Host;

    public override bool Dismiss()
    {
        Close();
        return true;
    }

    protected override Node Build()
    {
        // A tournament without tutorial data gives null here, and both description lines then fall
        // back to an empty key.
        var (chapter, lesson) = (Arguments.Chapter, Arguments.Chapter.Template.PokerTutorial);
        // Drawn without a tick and at full strength, even if the player has learnt this lesson
        // before.
        var drawing = Slate.Drawing(chapter, isLearnt: false);
        drawing.X = -220;
        var host = m_Host = new Mascot("host", new Vector2(380, 575)) { Position = new Vector2(436, -338), Scale = new Vector2(0.76f) };
        host.Play("explain");
        return new PopupPanel(Slate.NameOf(chapter), Close)
        {
            Size = new Vector2(1320, 800),
            Y = -10,
            Content =
            {
                new Slate(new Vector2(800, 440))
                {
                    Position = new Vector2(-196, 96),
                    Content =
                    {
                        drawing,
                        Line(lesson?.Desc1LanguageKey, Slate.Chalk, 34, 70),
                        Line(lesson?.Desc2LanguageKey, Slate.SoftChalk, 27, -70),
                    },
                },
                new Image("lessons/ledge", 400) { Position = new Vector2(-196, -124) },
                host,
                new Button("ui/btn_orange", Text.Key("BEGIN_LESSON"), Play, 48)
                { Name = "BeginLessonButton", Size = new Vector2(480, 120), Position = new Vector2(-196, -276) },
            },
        };

        static Label Line(string? key, TextLook look, float type, float y) =>
            new(Text.Key(key ?? ""), look, type)
            { Pivot = Anchors.Left, Position = new Vector2(-40, y), Size = new Vector2(390, 130), Wraps = true, LineHeight = 1.35f };
    }

    protected override void OnAppeared() => m_Host?.SlideIn();

    /// <summary>Goes back to the list of lessons if it is open. Otherwise the player may have come from the end of another lesson.</summary>
    private void Close()
    {
        // With the list open, hiding this popup is enough. Without it, a finished lesson may still
        // be running, and closing then also means leaving its table, so LeaveLesson decides
        // whether to ask.
        if (PopupManager.Instance.IsPopupOpen<TutorialChapterSelectorPopup>()) Hide();
        else LeaveLesson.Ask(Hide);
    }

    private void Play()
    {
        // The lesson is read before the popups are hidden, since it is still needed afterwards.
        // The list is hidden as well, or it would remain over the new table.
        var chapter = Arguments.Chapter;
        PopupManager.Instance.Hide<TutorialChapterSelectorPopup>();
        Hide();
        TutorialManager.Instance.Begin(chapter);
    }
}
