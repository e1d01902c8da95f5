<xsl:stylesheet version="1.0" xmlns:xsl="http://www.w3.org/1999/XSL/Transform" xmlns="http://www.w3.org/1999/xhtml">
  <!-- The chosen documents in their fixed order, each complete and on pages of its own. -->
  <xsl:template match="edition" mode="body">
    <xsl:apply-templates select="choices/observations[. = 'true']" mode="section"/>
    <xsl:apply-templates select="choices/observationAnnex[. = 'true']" mode="section"/>
    <xsl:apply-templates select="choices/keysMeters[. = 'true']" mode="section"/>
    <xsl:apply-templates select="choices/tenantWorks[. = 'true']" mode="section"/>
    <xsl:apply-templates select="choices/tenantWorksKeys[. = 'true']" mode="section"/>
    <xsl:apply-templates select="choices/finalStatement[. = 'true']" mode="section"/>
    <xsl:apply-templates select="choices/withdrawalOrder[. = 'true']" mode="section"/>
  </xsl:template>

  <xsl:template match="*" mode="section">
    <div class="section">
      <xsl:call-template name="header"/>
      <h1><xsl:call-template name="title"/></h1>
      <xsl:apply-templates select="." mode="document"/>
    </div>
  </xsl:template>

  <xsl:template match="observations" mode="document">
    <h2>Constat</h2>
    <xsl:call-template name="general-observations"/>
    <xsl:call-template name="rooms"/>
    <xsl:call-template name="ending">
      <xsl:with-param name="texts" select="$edition/printConfig/CS"/>
    </xsl:call-template>
  </xsl:template>

  <xsl:template match="observationAnnex" mode="document">
    <h2>Annexe du constat</h2>
    <xsl:call-template name="annex"/>
    <xsl:call-template name="ending">
      <xsl:with-param name="texts" select="$edition/printConfig/AN"/>
    </xsl:call-template>
  </xsl:template>

  <xsl:template match="keysMeters" mode="document">
    <h2>Clés et compteurs</h2>
    <xsl:call-template name="keys"/>
    <xsl:call-template name="meters"/>
    <xsl:call-template name="ending">
      <xsl:with-param name="texts" select="$edition/printConfig/CC"/>
    </xsl:call-template>
  </xsl:template>

  <xsl:template match="tenantWorks" mode="document">
    <h2>Réparations locatives</h2>
    <xsl:call-template name="repairs"/>
    <xsl:call-template name="tenant-total">
      <xsl:with-param name="total" select="$edition/allAmount/totalTenantPart_works"/>
    </xsl:call-template>
    <xsl:call-template name="ending">
      <xsl:with-param name="texts" select="$edition/printConfig/RL"/>
      <xsl:with-param name="declaration">
        <xsl:call-template name="debt">
          <xsl:with-param name="words" select="$edition/allAmount/totalTenantPartString_works"/>
          <xsl:with-param name="ground" select="'au titre des réparations locatives'"/>
        </xsl:call-template>
      </xsl:with-param>
    </xsl:call-template>
  </xsl:template>

  <xsl:template match="tenantWorksKeys" mode="document">
    <h2>Réparations locatives et clés</h2>
    <h3>Réparations Locatives</h3>
    <xsl:call-template name="repairs"/>
    <xsl:call-template name="keys"/>
    <xsl:call-template name="tenant-total">
      <xsl:with-param name="total" select="$edition/allAmount/totalTenantPart_worksAndKey"/>
    </xsl:call-template>
    <xsl:call-template name="ending">
      <xsl:with-param name="texts" select="$edition/printConfig/RC"/>
      <xsl:with-param name="declaration">
        <xsl:call-template name="debt">
          <xsl:with-param name="words" select="$edition/allAmount/totalTenantPartString_worksAndKey"/>
          <xsl:with-param name="ground" select="'au titre des réparations locatives et clés'"/>
        </xsl:call-template>
      </xsl:with-param>
    </xsl:call-template>
  </xsl:template>

  <xsl:template match="finalStatement" mode="document">
    <h2><xsl:call-template name="statement-heading"/></h2>
    <xsl:for-each select="$edition/finalStatements">
      <xsl:call-template name="charges">
        <xsl:with-param name="lines" select="visitFinalStatements/visitFinalStatement"/>
        <xsl:with-param name="totals" select="totalvisitFinalStatements"/>
      </xsl:call-template>
      <xsl:call-template name="fluids">
        <xsl:with-param name="lines" select="visitMeterStatements/visitMeterStatement"/>
        <xsl:with-param name="totals" select="totalvisitMeterStatements"/>
      </xsl:call-template>
      <xsl:call-template name="account">
        <xsl:with-param name="lines" select="visitTenantStatements/visitTenantStatement"/>
        <xsl:with-param name="totals" select="totalvisitTenantStatements"/>
      </xsl:call-template>
    </xsl:for-each>
    <xsl:for-each select="$edition/finalStatements">
      <xsl:call-template name="synthesis">
        <xsl:with-param name="balance" select="total"/>
      </xsl:call-template>
    </xsl:for-each>
    <xsl:call-template name="ending">
      <xsl:with-param name="texts" select="$edition/printConfig/DD"/>
      <xsl:with-param name="declaration">
        <xsl:call-template name="balance">
          <xsl:with-param name="total" select="$edition/finalStatements/total"/>
          <xsl:with-param name="words" select="$edition/finalStatement_totalTenantPartString"/>
        </xsl:call-template>
      </xsl:with-param>
    </xsl:call-template>
  </xsl:template>

  <xsl:template match="withdrawalOrder" mode="document">
    <h2>Bons de retrait</h2>
    <xsl:call-template name="tables">
      <xsl:with-param name="of" select="$edition/withdrawalOrders"/>
    </xsl:call-template>
    <xsl:call-template name="ending">
      <xsl:with-param name="texts" select="$edition/printConfig/BR"/>
    </xsl:call-template>
  </xsl:template>

  <!-- The company's texts, and between them what is signed. -->
  <xsl:template name="ending">
    <xsl:param name="texts"/>
    <xsl:param name="declaration"/>
    <div class="before">
      <div class="hold"/>
      <xsl:apply-templates select="$texts/AVS/printTexts/printText/text" mode="paragraph"/>
    </div>
    <div class="closing {local-name()}">
      <div class="hold"/>
      <xsl:copy-of select="$declaration"/>
      <p class="sentence">
        <xsl:if test="not(self::withdrawalOrder)">
          <xsl:text>Signatures certifiant exactes les constatations figurant sur l'ensemble des pages, le : </xsl:text>
          <xsl:apply-templates select="$edition/editionDate" mode="date"/>
        </xsl:if>
      </p>
      <xsl:call-template name="signatories"/>
      <xsl:call-template name="signatures"/>
    </div>
    <xsl:if test="$texts/APS/printTexts/printText">
      <div class="after">
        <!-- A longer text may go on alone: with the signatures, it would leave the findings no room. -->
        <xsl:if test="string-length($texts/APS/printTexts) &lt; 800"><div class="hold"/></xsl:if>
        <xsl:for-each select="$texts/APS/printTexts/printText/text">
          <p><xsl:apply-templates/></p>
        </xsl:for-each>
      </div>
    </xsl:if>
  </xsl:template>
</xsl:stylesheet>
