using Quillfern.Engine.Sound;
using Quillfern.Engine.Sound.Synthesis;

namespace Quillfern.Engine.Tests.Sound;

public sealed class RecipeTests : IDisposable
{
    private readonly string m_Folder = Directory.CreateTempSubdirectory("quillfern-sound-").FullName;

    public void Dispose() => Directory.Delete(m_Folder, recursive: true);

    [Theory]
    [InlineData("sound\nnoise fall 40", 2, "\"40\" is no value for \"fall\": write a time")]
    [InlineData("sound\n\n# a note\ntone pitch H4", 4, "\"H4\" is no value for \"pitch\"")]
    [InlineData("sound\ntone wobble 3", 2, "\"tone\" knows no \"wobble\"")]
    [InlineData("sound\ntone level", 2, "\"level\" has no value")]
    [InlineData("sound\nkazoo", 2, "no instrument \"kazoo\"")]
    [InlineData("tone", 1, "begins with")]
    [InlineData("sound volume 0", 1, "write a number above 0")]
    [InlineData("music loop yes\nbell", 1, "only written music can loop")]
    [InlineData("music\ntempo 60\nsection a\n  bell\n    A4 | A4\n  bell\n    A4", 6, "has 1 bars, the first one 2")]
    [InlineData("music\ntempo 60\nsection a\n  bell\n    A4 X\nplay a", 5, "\"X\" is no tone")]
    [InlineData("music\ntempo 60\nplay b", 3, "no section \"b\"")]
    public void A_faulty_recipe_tells_its_line_and_leaves_the_others(string text, int line, string problem)
    {
        Write("instruments", "instrument bell pitch A4\n  tone fall 100ms");
        Write("Broken", text);
        Write("Fine", "sound\nbell");

        var book = new RecipeBook(m_Folder);

        var fault = Assert.Single(book.Faults);
        Assert.Equal((Path.Combine(m_Folder, "Broken.txt"), line), (fault.File, fault.Line));
        Assert.Contains(problem, fault.Message, StringComparison.Ordinal);
        Assert.Equal("Fine", Assert.Single(book.Recipes).Name);
    }

    [Fact]
    public void Notes_sound_at_their_pitch_and_time()
    {
        // The tune has two bars of three seconds: A4 in the second third of the first bar, an octave higher in the whole second bar.
        Write("instruments", "instrument organ\n  tone hold note rise 1ms fall 1ms");
        Write("Tune", "music\ntempo 60 beats 3\nsection a\n  organ\n    . A4 . | A5 - -\nplay a");

        var samples = Assert.Single(new RecipeBook(m_Folder).Recipes[0].Render()).Read();

        int[] expected = [0, 440, 0, 880, 880, 880];
        for (var second = 0; second < expected.Length; second++)
            Assert.InRange(Turns(samples.AsSpan(second * 44100, 44100)), expected[second] - 2, expected[second] + 2);
    }

    [Fact]
    public void The_variants_of_a_sound_differ_but_are_the_same_after_each_rendering()
    {
        Write("Rustle", "sound takes 2\nnoise fall 20..30ms");
        var once = new RecipeBook(m_Folder).Recipes[0].Render();
        var again = new RecipeBook(m_Folder).Recipes[0].Render();

        Assert.Equal(once[0].Read(), again[0].Read());
        Assert.NotEqual(once[0].Read().Take(500), once[1].Read().Take(500));
    }

    [Fact]
    public void The_cache_keeps_a_sound_until_its_recipe_changes_and_mends_a_torn_file()
    {
        var cache = new SoundCache(Path.Combine(m_Folder, "cache"));
        Write("Tock", "sound takes 2\ntone fall 20ms");
        var made = cache.Get(new RecipeBook(m_Folder).Recipes[0]).Select(static take => take.Read()).ToArray();
        var file = Assert.Single(Directory.GetFiles(Path.Combine(m_Folder, "cache")));
        var written = File.GetLastWriteTimeUtc(file);

        var kept = cache.Get(new RecipeBook(m_Folder).Recipes[0]);
        Assert.Equal(made, kept.Select(static take => take.Read()));
        Assert.Equal(written, File.GetLastWriteTimeUtc(file));

        File.WriteAllBytes(file, File.ReadAllBytes(file)[..^100]);
        Assert.Equal(made[1], cache.Get(new RecipeBook(m_Folder).Recipes[0])[1].Read());

        Write("Tock", "sound\ntone fall 30ms");
        Assert.Single(cache.Get(new RecipeBook(m_Folder).Recipes[0]));
        Assert.NotEqual(file, Assert.Single(Directory.GetFiles(Path.Combine(m_Folder, "cache"))));
    }

    [Fact]
    public void On_a_full_disk_sounds_are_made_without_being_saved()
    {
        Write("Tock", "sound takes 2\ntone fall 20ms");
        var recipe = new RecipeBook(m_Folder).Recipes[0];
        var takes = new SoundCache(Path.Combine(m_Folder, "cache"), static () => 200 << 20).Get(recipe);
        Assert.Equal(recipe.Render().Select(static take => take.Read()), takes.Select(static take => take.Read()));
        Assert.False(Directory.Exists(Path.Combine(m_Folder, "cache")));
    }

    private void Write(string name, string text) => File.WriteAllText(Path.Combine(m_Folder, name + ".txt"), text);

    private static int Turns(ReadOnlySpan<short> samples)
    {
        var turns = 0;
        for (var i = 1; i < samples.Length; i++)
            if (samples[i - 1] < 0 && samples[i] >= 0) turns++;
        return turns;
    }
}
